import { ApiError, isNetworkError } from '@/core/requests/api-error';

/** Why nothing came of it: the backend's reason where it refused, and nothing that a broken server may have said. */
export function backendFailureText(error: unknown, otherwise?: string) {
  if (isNetworkError(error)) return "We couldn't reach the server. Check your connection and try again.";
  return error instanceof ApiError && error.status !== undefined && error.status < 500 ? error.message : otherwise;
}
