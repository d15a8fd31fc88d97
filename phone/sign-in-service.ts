import type { Backend } from '../dev-backend/backend';

const DAY = 86_400_000;
const encode = (value: object) => Buffer.from(JSON.stringify(value)).toString('base64url');

/** The sign-in service for its library. One user is signed in. */
export function createSignInService(backend: Backend, email: string) {
  const now = Date.now();
  const address = { id: 'e1', email_address: email, verification: { status: 'verified' }, linked_to: [] };
  const none = { phone_numbers: [], web3_wallets: [], external_accounts: [], passkeys: [], saml_accounts: [] };
  const user = {
    ...none,
    object: 'user',
    id: 'user_1',
    primary_email_address_id: address.id,
    email_addresses: [address],
    enterprise_accounts: [],
    organization_memberships: [],
    created_at: now,
    updated_at: now,
  };
  const session = {
    id: 'sess_1',
    object: 'session',
    status: 'active',
    user,
    public_user_data: { identifier: email, user_id: user.id },
    expire_at: now + DAY,
    abandon_at: now + DAY,
    last_active_at: now,
    created_at: now,
    updated_at: now,
  };
  const token = () => {
    const iat = Math.floor(now / 1000);
    const claims = { sid: session.id, sub: user.id, iat, nbf: iat - 60, exp: iat + 3600, iss: 'https://example.com' };
    return { object: 'token', jwt: `${encode({ alg: 'RS256', typ: 'JWT' })}.${encode(claims)}.signature` };
  };
  const client = () => ({
    object: 'client',
    id: 'client_1',
    sessions: [{ ...session, last_active_token: token() }],
    sign_in: null,
    sign_up: null,
    last_active_session_id: session.id,
    created_at: now,
    updated_at: now,
  });
  const environment = {
    auth_config: { single_session_mode: true },
    display_config: { instance_environment_type: 'production', application_name: 'Kelvaro' },
    user_settings: { attributes: {}, social: {}, sign_in: {}, sign_up: {}, password_settings: {} },
    organization_settings: { enabled: false },
  };

  return {
    answer(path: string): object | null {
      if (path === '/v1/environment') return environment;
      if (path === '/v1/client') return { response: client(), client: null };
      if (path.includes('/tokens')) return token();
      if (path.includes('/touch')) return { response: session, client: client() };
      return null;
    },
    /** The development backend has its own sign-in service, so it gets that one's token. */
    async backendToken(): Promise<string> {
      const ask = async (path: string, body: object) => {
        const address = `http://backend.test/dev/sign-in-service${path}`;
        return (await backend.fetch(address, { method: 'POST', body: JSON.stringify(body) })).json();
      };
      const { sessionId } = await ask('/sign-ins', { identifier: email, password: 'Demo-Pass-1' });
      return (await ask(`/sessions/${sessionId}/token`, {})).token;
    },
  };
}
