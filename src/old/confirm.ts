import { emitManagedAlert } from '@/core/alerts/alert-bridge';

const withdrawQuestion = (_dedupeKey: string) => undefined;

import type { Question } from '@/core/alerts/confirm';

declare module '@/core/alerts/confirm' {
  interface Question {
    /** A third answer: a no that means something of its own. */
    other?: { label: string; onPress: () => void };
    /** Nothing like it can have been sent before. */
    isFirst?: boolean;
    /** The question closes by itself once this has ended. */
    until?: Promise<unknown>;
  }
}

const open = new Set<string>();

/** Those that nobody has answered or closed. */
const putAside = new Set<string>();

/** What it is about goes out of sight: nobody could tell any more what it means. */
export function closeQuestion(key: string) {
  if (!open.has(key)) return;
  putAside.add(key);
  withdrawQuestion(key);
}

/** Asks before something is done. Closing the question is a no, and so is asking it again while it stands. */
export const confirm = async (question: Question): Promise<boolean> => (await choose(question)) === true;

/**
 * The same where a no does something too: gives nothing where the question was closed, and null where it was put aside. With a
 * key of its own it waits behind an equal one.
 */
export function choose(question: Question, ownKey?: string): Promise<boolean | undefined | null> {
  const { title, message, confirmLabel = 'Continue', cancelLabel = 'Cancel', destructive, other, until } = question;
  const key = ownKey ?? `${title}\n${message ?? ''}`;
  if (open.has(key)) return Promise.resolve(undefined);
  open.add(key);
  const close = () => withdrawQuestion(key);
  void until?.then(close, close);

  return new Promise((resolve) => {
    const sayOther = () => {
      other?.onPress();
      resolve(false);
    };
    emitManagedAlert({
      title,
      message: message || title,
      kind: 'native',
      dedupeKey: key,
      blocking: true,
      cooldownMs: 0,
      buttons: [
        { text: cancelLabel, style: 'cancel', onPress: () => resolve(false) },
        { text: confirmLabel, style: destructive ? 'destructive' : 'default', onPress: () => resolve(true) },
        ...(other ? [{ text: other.label, onPress: sayOther }] : []),
      ],
      onClose: () => {
        open.delete(key);
        // A question closes before its button speaks.
        const answer = putAside.delete(key) ? null : undefined;
        queueMicrotask(() => resolve(answer));
      },
    });
  });
}
