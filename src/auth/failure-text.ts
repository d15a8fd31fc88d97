import { ApiError, isNetworkError } from '@/core/requests/api-error';

/** Why nothing came of it, where that is not the fault of what was typed. */
export function failureText(error: unknown, otherwise?: string) {
  if (isNetworkError(error)) return "We couldn't reach the server. Check your connection and try again.";
  return error instanceof ApiError ? error.message : otherwise;
}
