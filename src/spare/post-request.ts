import { type FetchInit, fetchApi, resolveAuthToken } from '@/core/requests/api';
import { makeIdempotencyKey, perhapsKeyed } from '@/core/requests/request-keys';

type Requester = (path: string, init: FetchInit) => ReturnType<typeof fetchApi>;

/** A JSON write that the backend books once, even if the connection sends it twice. */
export async function fetchPostRequest(path: string, body: unknown, requester?: Requester) {
  const headers = { 'Content-Type': 'application/json', ...perhapsKeyed(makeIdempotencyKey()).headers };
  const init = { method: 'POST', headers, body: JSON.stringify(body) };
  return requester ? requester(path, init) : fetchApi(path, await resolveAuthToken(), init);
}
