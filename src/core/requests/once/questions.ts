import { confirm } from '@/core/alerts/confirm';
import { aliasDate } from '@/core/formats/dates';

const askWhichOneIsMeant = (since: number, advice: string) =>
  confirm({
    title: 'Is this another one?',
    message: `The same was sent before (${aliasDate(since, true)}), and may or may not have been done. ${advice}`,
    confirmLabel: 'Another one',
    cancelLabel: 'The same one',
  });

/** Nobody knows what came of the first, and somebody has entered the same anew: only they know what they mean. */
export const isAnotherOne = (since: number) => askWhichOneIsMeant(since, 'If you mean that one, it counts only once.');

/** The same, where the app can't find out what came of the first, and would do it twice. */
export const isAnotherOneUnseen = (since: number) =>
  askWhichOneIsMeant(since, 'If you mean that one, nothing is sent: ask somebody who can see whether it is there.');

/** Something else was sent from the same form and got no answer: it may have been meant instead of this one. */
export const isMeantToo = (since: number) =>
  confirm({
    title: 'The last one may have been done',
    message: `What you sent before this (${aliasDate(since, true)}) got no answer. See whether it was done before you send this as well.`,
    confirmLabel: 'Send this too',
  });

/** The same, where it is known to have been done. */
export const isMeantTooSeen = (since: number) =>
  confirm({
    title: 'The last one was saved',
    message: `What you sent before this (${aliasDate(since, true)}) got no answer, but it is there. Send this only if you mean one more.`,
    confirmLabel: 'Send this too',
  });
