import { ApiError, isNetworkError } from '@/core/requests/api-error';

/** The backend's reason for a refusal. After a server error, its text is not shown. */
export function backendFailureText(error: unknown, fallback?: string) {
  if (isNetworkError(error)) return "We couldn't reach the server. Check your connection and try again.";
  return error instanceof ApiError && error.status !== undefined && error.status < 500 ? error.message : fallback;
}
