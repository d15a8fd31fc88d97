import { type FetchInit, fetchApi, resolveAuthToken } from './api';

type Requester = (path: string, init: FetchInit) => ReturnType<typeof fetchApi>;

const newKey = () => `inv_${Date.now()}_${Math.random().toString(36).slice(2, 10).padEnd(8, '0')}`;

/** A JSON write that the backend books once, even if the connection sends it twice. */
export async function fetchPostRequest(path: string, body: unknown, requester?: Requester) {
  const headers = { 'Content-Type': 'application/json', 'Idempotency-Key': newKey() };
  const init = { method: 'POST', headers, body: JSON.stringify(body) };
  return requester ? requester(path, init) : fetchApi(path, await resolveAuthToken(), init);
}
