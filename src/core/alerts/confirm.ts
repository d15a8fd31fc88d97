import { emitManagedAlert } from './alert-bridge';

export interface Question {
  title: string;
  message?: string;
  /** Names the action: "Delete", not "OK". */
  confirmLabel?: string;
  cancelLabel?: string;
  destructive?: boolean;
}

/** Asks before an action. Returns false if the user closes the question, or if the question is open already. */
export const confirm = async (question: Question): Promise<boolean> => (await choose(question)) === true;

/** For a question whose "no" does something too. Returns undefined if the user closes the question. */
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
      // Runs before the `onPress` of the pressed button.
      onClose: () => queueMicrotask(() => resolve(undefined)),
    });
    if (!isAsked) resolve(undefined);
  });
}
