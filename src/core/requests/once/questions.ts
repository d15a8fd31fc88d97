import { emitManagedAlert } from '@/core/alerts/alert-bridge';
import type { Ask } from '@/core/alerts/ask-here';
import type { Question } from '@/core/alerts/confirm';
import { aliasDate } from '@/core/formats/dates';
import { inWords, type Words } from '@/core/formats/text';

const HAS_NO_KEY = 'If you mean that one, nothing is sent: see whether it is there, or ask somebody who can.';

/** Nobody knows what came of the first, and somebody has entered the same anew: only they know what they mean. */
export const isAnotherOne = (ask: Ask, since: number, { message = HAS_NO_KEY, ...labels }: Partial<Question> = {}) =>
  ask({
    title: 'Is this another one?',
    message: `The same was sent before (${aliasDate(since, true)}), and may or may not have been done. ${message}`,
    confirmLabel: 'Another one',
    cancelLabel: 'The same one',
    ...labels,
  });

const thereByNow = (records: Words[]) =>
  `There by now, yours or somebody else’s:\n\n${records.map(inWords).join('\n')}`;

/** The same for what has a key. What has come since may be theirs, or what somebody else has entered in its place. */
export async function whichOne(ask: Ask, since: number, records: Words[], isSureOfKey: boolean) {
  let meant = 'the same' as 'the same' | 'there';
  const onPress = () => {
    meant = 'there';
  };
  const came = records.length ? thereByNow(records) : '';
  const isSafe = isSureOfKey || !came;
  const isAnother = await isAnotherOne(ask, since, {
    message: isSafe ? `If you mean that one, it counts only once. ${came}` : came,
    cancelLabel: isSafe ? 'The same one' : 'Send it again',
    other: came ? { label: isSafe ? 'A colleague entered it' : 'It is there', onPress } : undefined,
  });
  return isAnother ? 'another' : meant;
}

/** Something else was sent from the same form, and its answer read by nobody: it may have been meant instead of this one. */
export const isMeantToo = (ask: Ask, since: number) =>
  ask({
    title: 'The last one may have been done',
    message: `What was sent before this (${aliasDate(since, true)}) may have been done. Check that before you send this as well.`,
    confirmLabel: 'Send this too',
  });

export const MOST_SHOWN = 3;

const whatIsThere = (since: number, records: Words[]) =>
  `The last one was sent before (${aliasDate(since, true)}). ${thereByNow(records)}`;

/** The same, where something like it is there. */
export const isMeantTooSeen = (ask: Ask, since: number, records: Words[]) =>
  ask({
    title: 'Save this as well?',
    message: whatIsThere(since, records.slice(0, MOST_SHOWN)),
    confirmLabel: 'Save this too',
  });

/** Something like it has come since it was sent: only the user knows whether it is theirs. */
export const isThere = (ask: Ask, since: number, records: Words[]) =>
  ask({
    title: 'Is it there already?',
    message: whatIsThere(since, records),
    confirmLabel: 'Yes',
    cancelLabel: 'No',
  });

/** What an earlier try has made stays as it is by now, which is told in place of a success. */
export const tellThere = (records: Words[]) =>
  emitManagedAlert({ message: `This is there already: ${records.map(inWords).join('; ')}`, variant: 'info' });
