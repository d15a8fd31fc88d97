import { emitManagedAlert } from '@/core/alerts/alert-bridge';
import { aliasDate } from '@/core/formats/dates';
import { inWords, type Words } from '@/core/formats/text';
import { getCachedUserId } from '@/core/session/cached-user';
import type { Ask } from '@/old/ask-here';
import { readFirst } from '@/old/look-again';
import type { OpenTry } from '@/old/open-try';
import { declined } from '@/old/report-failure';
import { runningOf } from '@/old/single-flight';

const thereByNow = (records: Words[]) =>
  `There by now, yours or somebody else’s:\n\n${records.map(inWords).join('\n')}`;

/**
 * Nobody knows what came of the first, and somebody has entered the same anew: only they know what they mean. What has come
 * since may be theirs, or what somebody else has entered in its place.
 */
export async function whichOne(ask: Ask, { sentAt, about, by }: OpenTry, records: Words[], isSureOfKey: boolean) {
  let meant = 'the same' as 'the same' | 'there';
  const isOwn = !by || by.includes(await getCachedUserId());
  const onPress = () => {
    meant = 'there';
  };
  const came = records.length ? thereByNow(records) + (about ? `\n\n${isOwn ? 'Yours' : 'Theirs'}: ${about}` : '') : '';
  const isSafe = isSureOfKey || !came;
  const whose = isSafe || !isOwn ? '' : '\n\nAsk your colleagues whose it is: if it is theirs, yours is missing.';
  const isAnother = await ask({
    title: 'Is this another one?',
    message: `The same was sent before${isOwn ? '' : ' by a colleague'} (${aliasDate(sentAt, true)}), and may have been done. ${isSafe ? 'If you mean that one, it counts only once. ' : ''}${came}${whose}`,
    confirmLabel: 'Another one',
    cancelLabel: isSafe ? 'The same one' : `Send ${isOwn ? 'it' : 'theirs'} again`,
    other: came ? { label: isSafe ? 'A colleague entered it' : 'It is there', onPress } : undefined,
  });
  return isAnother ? 'another' : meant;
}

export const MOST_SHOWN = 3;

/** Something else was sent from the same form, and its answer read by nobody: this one fails if that was meant instead. */
export async function requireMeant(ask: Ask, last: OpenTry, came: Words[] = []) {
  const until = runningOf(last.key);
  const state = until ? 'is still on its way' : 'may have been done';
  const there = came.length ? thereByNow(came.slice(0, MOST_SHOWN)) : 'Check that before you send this as well.';
  const answer = ask({
    title: `${until ? 'The last' : 'An earlier'} one ${state}`,
    message: `${last.about ?? 'What was sent before this'} (${aliasDate(last.sentAt, true)}) ${state}. ${until ? 'Wait for it if you mean this instead.' : there}`,
    confirmLabel: 'Send this too',
    cancelLabel: until && 'Wait',
    until,
  });
  if (!(await (until ? answer.catch(() => false) : answer))) throw until ? readFirst() : declined();
}

/** Something like it has come since it was sent: only the user knows whether it is theirs. */
export const isThere = (ask: Ask, since: number, records: Words[]) =>
  ask({
    title: 'Is it there already?',
    message: `The last one was sent before (${aliasDate(since, true)}), and stays as it is if it is there. ${thereByNow(records)}`,
    confirmLabel: 'Yes',
    cancelLabel: 'No',
  });

/** What an earlier try has made stays as it is by now, which is told in place of a success. */
export const tellThere = (records: Words[]) =>
  emitManagedAlert({ message: `This is there already: ${records.map(inWords).join('; ')}`, variant: 'info' });
