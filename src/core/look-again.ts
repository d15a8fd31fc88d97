import { UnsentError } from './requests/api-error';
import { READING_MS } from './use-hold-true';

let readAt = 0;

/** Nothing was sent, since things are not as the user saw them. They decide anew, once they have read this. */
export class LookAgainError extends UnsentError {}

/** Makes such an error. For a moment no button takes a press: a second tap would answer what nobody has read. */
export function lookAgain(message: string): LookAgainError {
  readAt = Date.now() + READING_MS;
  return new LookAgainError(undefined, message);
}

/** In either direction: the clock may have been set back. */
export const isStillReading = () => readAt > Date.now() && readAt - Date.now() <= READING_MS;
