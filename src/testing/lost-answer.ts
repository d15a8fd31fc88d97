import type { Backend } from '../../dev-backend/backend';

/** A backend that knows the keys of new sales only: everything else that is sent twice is done twice. */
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
