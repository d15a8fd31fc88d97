import { UnsentError } from '@/old/errors';
import { READING_MS } from '@/old/reading-time';

let readAt = 0;

/** Nothing was sent, since things are not as the user saw them. They decide anew, once they have read this. */
export class LookAgainError extends UnsentError {
  /** All but this: it was done, and others have changed things since. */
  wasSent = false;
}

/** For a moment no button takes a press: it would answer what nobody has read. */
export function startReading() {
  readAt = Date.now() + READING_MS;
}

/** Whoever answers a question has read it, whatever changes beneath. */
export function endReading() {
  readAt = 0;
}

/** Makes such an error, which is read before the next press. */
export function lookAgain(message: string, wasSent = false): LookAgainError {
  startReading();
  return Object.assign(new LookAgainError(undefined, message), { wasSent });
}

/** The same, if anything has changed of what they saw. */
export function requireAsSeen(change: string | false | undefined): void {
  if (change) throw lookAgain(change);
}

/** What they read next is about another one, which went out from the same form. */
export const readFirst = () =>
  lookAgain('This one was not sent. Once you have read what became of the last one, you can send it.');

type Names = { id: number; name: string }[] | null | undefined;

/** Whoever picked one of these meant what it was called then. */
export async function checkName(id: unknown, seen: Names, read: () => Promise<Names>) {
  const nameIn = (all: Names) => all?.find((one) => String(one.id) === String(id))?.name;
  const known = nameIn(seen);
  if (!known) return;
  const now = nameIn(await read());
  if (now !== known) throw lookAgain(`“${known}” is ${now ? `called “${now}”` : 'deleted'} by now.`);
}

/** In either direction: the clock may have been set back. */
export const isStillReading = () => readAt > Date.now() && readAt - Date.now() <= READING_MS;
