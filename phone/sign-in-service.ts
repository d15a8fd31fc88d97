import type { Backend } from '../dev-backend/backend';

const encode = (value: object) => Buffer.from(JSON.stringify(value)).toString('base64url');

/** The sign-in service, at which the owner of the demo business is signed in. */
export function createSignInService(backend: Backend) {
  const now = Math.floor(Date.now() / 1000);
  const jwt = `${encode({ alg: 'RS256' })}.${encode({ iat: now, exp: now + 3600 })}.signature`;
  const user = { id: 'user_1' };
  const session = { id: 'sess_1', status: 'active', user, public_user_data: {}, last_active_token: { jwt } };

  return {
    answer: (path: string) => (path.includes('/tokens') ? { jwt } : { response: { sessions: [session] } }),
    /** The development backend has its own sign-in service, so it gets that one's token. */
    async backendToken(): Promise<string> {
      const ask = async (path: string, body: object) => {
        const url = `http://backend.test/dev/sign-in-service${path}`;
        return (await backend.fetch(url, { method: 'POST', body: JSON.stringify(body) })).json();
      };
      const { sessionId } = await ask('/sign-ins', { identifier: 'owner@acme.example', password: 'Demo-Pass-1' });
      return (await ask(`/sessions/${sessionId}/token`, {})).token;
    },
  };
}
