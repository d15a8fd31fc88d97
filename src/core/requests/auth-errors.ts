/** The backend answers 401, and nothing else, to a missing or ended session. */
export const isAuthErrorStatus = (status?: number) => status === 401;

/** Whether a fresh session would let the refused request through. */
export const isRecoverableAuthError = (status?: number, _body?: unknown) => isAuthErrorStatus(status);
