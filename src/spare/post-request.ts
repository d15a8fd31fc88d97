import { type FetchInit, fetchApi, resolveAuthToken } from '@/core/requests/api';
import { makeIdempotencyKey, withKey } from '@/core/requests/request-keys';

type Requester = (path: string, init: FetchInit) => ReturnType<typeof fetchApi>;

/** Sends JSON under a new idempotency key, so the backend books it once even if it arrives twice. */
export async function fetchPostRequest(path: string, body: unknown, requester?: Requester) {
  const headers = { 'Content-Type': 'application/json', ...withKey(makeIdempotencyKey()).headers };
  const init: FetchInit = { method: 'POST', headers, body: JSON.stringify(body) };
  return requester ? requester(path, init) : fetchApi(path, await resolveAuthToken(), init);
}
