import { randomUUID } from 'node:crypto';
import { Hono } from 'hono';
import { createRandom } from '../core/random';
import type { Mail } from '../core/steering';
import { ServiceRefusal } from './refusals';
import { createTokens } from './tokens';

const CODE_LIFE_MS = 600_000;
const MAX_TRIES = 5;
const TRIES_PERIOD_MS = 60_000;
const BREACHED_PASSWORDS = new Set(['Password1!', 'Passw0rd!', 'Welcome1!']);

interface Account {
  id: string;
  email: string;
  password: string;
  firstName: string;
  lastName: string;
}

type NewAccount = Omit<Account, 'id'>;

/** A sign-up, a reset or a proof of identity that waits for the code sent by e-mail. */
interface Pending {
  email: string;
  password: string;
  code: string;
  sentAt: number;
  isVerified: boolean;
}

const waitFor = (email: string, password = ''): Pending => ({
  email,
  password,
  code: '',
  sentAt: 0,
  isVerified: false,
});

interface Behaviour {
  delayMs?: number;
  unreachable?: boolean;
  /** No account has a password, as after a sign-up with Google. */
  withoutPasswords?: boolean;
}

const normal = (email: string) => email.trim().toLowerCase();

/** Plays the outside service with which people sign in. */
export function createSignInService({ clock, mailbox }: { clock: () => number; mailbox: Mail[] }) {
  const accounts = new Map<string, Account>();
  const sessions = new Map<string, string>();
  const pending = new Map<string, Pending>();
  const tries = new Map<string, number[]>();
  const tokens = createTokens(clock);
  const random = createRandom(17);
  let behaviour: Behaviour = {};
  let count = 0;

  const nextId = (kind: string) => {
    count += 1;
    return `${kind}_${count}`;
  };

  function addAccount(account: NewAccount): Account {
    const email = normal(account.email);
    const added = { ...account, email, id: accounts.get(email)?.id ?? nextId('user') };
    accounts.set(email, added);
    return added;
  }

  function openSession(email: string): string {
    const id = `sess_${randomUUID()}`;
    sessions.set(id, email);
    return id;
  }

  function accountOf(sessionId: string): Account {
    const account = accounts.get(sessions.get(sessionId) ?? '');
    if (!account) throw new ServiceRefusal('resource_not_found');
    return account;
  }

  function checkPassword(account: Account | undefined, password: string): Account {
    if (!account) throw new ServiceRefusal('form_identifier_not_found');
    const recent = (tries.get(account.email) ?? []).filter((time) => time > clock() - TRIES_PERIOD_MS);
    if (recent.length >= MAX_TRIES) throw new ServiceRefusal('too_many_requests');
    if (account.password !== password) {
      tries.set(account.email, [...recent, clock()]);
      throw new ServiceRefusal('form_password_incorrect');
    }
    tries.delete(account.email);
    return account;
  }

  function checkNewPassword(password: string): void {
    if (password.length < 8) throw new ServiceRefusal('form_password_length_too_short');
    if (BREACHED_PASSWORDS.has(password)) throw new ServiceRefusal('form_password_pwned');
  }

  function mail(entry: Pending, subject: string): void {
    entry.code = String(random.between(100_000, 999_999));
    entry.sentAt = clock();
    mailbox.push({ to: entry.email, subject, code: entry.code, at: new Date(clock()).toISOString() });
  }

  function pendingOf(id: string): Pending {
    const entry = pending.get(id);
    if (!entry) throw new ServiceRefusal('resource_not_found');
    return entry;
  }

  function checkCode(entry: Pending, code: string): void {
    if (entry.isVerified) throw new ServiceRefusal('verification_already_verified');
    if (clock() - entry.sentAt > CODE_LIFE_MS) throw new ServiceRefusal('verification_expired');
    if (entry.code !== code) throw new ServiceRefusal('form_code_incorrect');
    entry.isVerified = true;
  }

  const routes = new Hono();
  routes.onError((error, context) => {
    if (!(error instanceof ServiceRefusal)) throw error;
    return context.json(error.body, error.status);
  });

  routes.post('/behaviour', async (context) => {
    behaviour = await context.req.json();
    return context.body(null, 204);
  });
  routes.use('*', async (context, next) => {
    if (behaviour.delayMs) await new Promise((resolve) => setTimeout(resolve, behaviour.delayMs));
    if (behaviour.unreachable) return new Response(null, { status: 599 });
    await next();
    return context.res;
  });

  routes.post('/sign-ins', async (context) => {
    const { identifier, password } = await context.req.json();
    const { email } = checkPassword(accounts.get(normal(identifier)), password);
    return context.json({ id: nextId('sia'), status: 'complete', sessionId: openSession(email) });
  });

  routes.post('/google', async (context) => {
    const email = normal((await context.req.json()).email);
    const account =
      accounts.get(email) ?? addAccount({ email, password: nextId('none'), firstName: 'Google', lastName: 'User' });
    return context.json({ id: nextId('sia'), status: 'complete', sessionId: openSession(account.email) });
  });

  routes.post('/sign-ups', async (context) => {
    const { emailAddress, password } = await context.req.json();
    const email = normal(emailAddress);
    if (accounts.has(email)) throw new ServiceRefusal('form_identifier_exists');
    checkNewPassword(password);
    const id = nextId('sua');
    pending.set(id, waitFor(email, password));
    return context.json({ id, status: 'missing_requirements', sessionId: null });
  });
  routes.post('/sign-ups/:id/mail', (context) => {
    const entry = pendingOf(context.req.param('id'));
    if (entry.isVerified) throw new ServiceRefusal('verification_already_verified');
    mail(entry, 'Your verification code');
    return context.body(null, 204);
  });
  routes.post('/sign-ups/:id/code', async (context) => {
    const id = context.req.param('id');
    const entry = pendingOf(id);
    checkCode(entry, (await context.req.json()).code);
    addAccount({ email: entry.email, password: entry.password, firstName: '', lastName: '' });
    return context.json({ id, status: 'complete', sessionId: openSession(entry.email) });
  });

  routes.post('/resets', async (context) => {
    const email = normal((await context.req.json()).identifier);
    if (!accounts.has(email)) throw new ServiceRefusal('form_identifier_not_found');
    const id = nextId('reset');
    const entry = waitFor(email);
    pending.set(id, entry);
    mail(entry, 'Your reset code');
    return context.json({ id, status: 'needs_first_factor', sessionId: null });
  });
  routes.post('/resets/:id/code', async (context) => {
    const id = context.req.param('id');
    checkCode(pendingOf(id), (await context.req.json()).code);
    return context.json({ id, status: 'needs_new_password', sessionId: null });
  });
  routes.post('/resets/:id/password', async (context) => {
    const id = context.req.param('id');
    const { password } = await context.req.json();
    const entry = pendingOf(id);
    const account = accounts.get(entry.email);
    if (!entry.isVerified || !account) throw new ServiceRefusal('resource_not_found');
    checkNewPassword(password);
    account.password = password;
    pending.delete(id);
    return context.json({ id, status: 'complete', sessionId: openSession(entry.email) });
  });

  routes.get('/sessions/:id', (context) => {
    const { id, email, firstName, lastName } = accountOf(context.req.param('id'));
    const hasPassword = !behaviour.withoutPasswords;
    return context.json({ id, email, firstName, lastName, imageUrl: null, hasPassword, emailAddressId: `mail_${id}` });
  });
  routes.post('/sessions/:id/token', (context) => {
    const sessionId = context.req.param('id');
    if (!sessions.has(sessionId)) return context.json({ token: null });
    const { id, email } = accountOf(sessionId);
    return context.json({ token: tokens.issue({ userId: id, email, sessionId }) });
  });
  routes.post('/sessions/:id/verification/mail', (context) => {
    const id = context.req.param('id');
    const entry = waitFor(accountOf(id).email);
    pending.set(id, entry);
    mail(entry, 'Your verification code');
    return context.body(null, 204);
  });
  routes.post('/sessions/:id/verification', async (context) => {
    const id = context.req.param('id');
    const { strategy, password, code } = await context.req.json();
    if (strategy === 'email_code') checkCode(pendingOf(id), code);
    else if (behaviour.withoutPasswords) throw new ServiceRefusal('strategy_for_user_invalid');
    else checkPassword(accountOf(id), password);
    return context.json({ status: 'complete' });
  });
  routes.delete('/sessions/:id', (context) => {
    sessions.delete(context.req.param('id'));
    return context.body(null, 204);
  });

  return {
    routes,
    verifyToken(token: string) {
      const claims = tokens.read(token);
      return claims && sessions.has(claims.sessionId) ? claims : null;
    },
    endSession: (sessionId: string) => void sessions.delete(sessionId),
    userByEmail: (email: string) => accounts.get(normal(email)),
    seedUser: (account: NewAccount) => void addAccount(account),
    reset(): void {
      for (const store of [accounts, sessions, pending, tries]) store.clear();
      behaviour = {};
    },
  };
}

export type SignInService = ReturnType<typeof createSignInService>;
