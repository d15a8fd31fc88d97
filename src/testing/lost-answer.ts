import type { Backend } from '../../dev-backend/backend';

/** The answer to a change of a sale gets lost, and right after it nobody can read whether it was made. */
export const lostAnswer = (method: string, path: string) => {
  const sale = { method: 'GET', path: '/stores/*/sales/*/', times: 1 };
  // Before it is sent, the sale is read once.
  return [{ method, path, drop: 'reply' as const, times: 1 }, sale, { ...sale, drop: 'request' as const }];
};

/** A backend that knows the keys of new sales only: whatever else is sent twice is done twice. */
export function forgetful(backend: Backend): Backend {
  const { fetch } = backend;
  let calls = 0;
  return Object.assign(backend, {
    fetch(...given: Parameters<typeof fetch>) {
      const request = new Request(...given);
      calls += 1;
      if (!request.url.endsWith('/sales/')) request.headers.set('Idempotency-Key', `call ${calls}`);
      return fetch(request);
    },
  });
}
