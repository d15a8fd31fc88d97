import { emitManagedAlert } from './alert-bridge';

export interface Question {
  title: string;
  message?: string;
  /** Says what will happen: "Delete", not "OK". */
  confirmLabel?: string;
  cancelLabel?: string;
  destructive?: boolean;
}

/** Asks before something is done. Closing the question is a no, and so is asking it again while it is open. */
export const confirm = async (question: Question): Promise<boolean> => (await choose(question)) === true;

/** For a question where the no does something too. Gives undefined when it was closed. */
export function choose(question: Question): Promise<boolean | undefined> {
  const { title, message, confirmLabel = 'Continue', cancelLabel = 'Cancel', destructive } = question;
  return new Promise((resolve) => {
    const isAsked = emitManagedAlert({
      title,
      message: message || title,
      kind: 'native',
      blocking: true,
      cooldownMs: 0,
      buttons: [
        { text: cancelLabel, style: 'cancel', onPress: () => resolve(false) },
        { text: confirmLabel, style: destructive ? 'destructive' : 'default', onPress: () => resolve(true) },
      ],
      // Called before the pressed button's own `onPress`.
      onClose: () => queueMicrotask(() => resolve(undefined)),
    });
    if (!isAsked) resolve(undefined);
  });
}
