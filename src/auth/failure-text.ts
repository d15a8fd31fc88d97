import { isNetworkError } from '@/core/session/user-queries';

/** Words for a failure that the service gave none for: without a connection, the typed details are not to blame. */
export const failureText = (error: unknown, otherwise?: string) =>
  isNetworkError(error) ? "We couldn't reach the server. Check your connection and try again." : otherwise;
