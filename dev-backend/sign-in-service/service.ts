import { randomInt, randomUUID } from 'node:crypto';
import { Hono } from 'hono';
import { sign, verify } from 'hono/jwt';
import type { Mail } from '../core/steering';
import { ServiceRefusal } from './refusals';

const TOKEN_LIFE_S = 60;

interface Account {
  id: string;
  email: string;
  password: string;
  firstName: string;
  lastName: string;
}

type NewAccount = Omit<Account, 'id'>;

/** A sign-up, a reset or a proof of identity that waits for the code sent by e-mail. */
interface Verification {
  email: string;
  /** The password of a new account. */
  password: string;
  code: string;
  isDone: boolean;
}

const normalEmail = (email: string) => email.trim().toLowerCase();

/** Plays the outside service with which people sign in. */
export function createSignInService({ clock, mailbox }: { clock: () => number; mailbox: Mail[] }) {
  const accounts = new Map<string, Account>();
  /** The user's e-mail address by the session's id. */
  const sessions = new Map<string, string>();
  const verifications = new Map<string, Verification>();
  const tokenSecret = randomUUID();
  /** A test sets this to false to play users who signed up with Google and have no password. */
  let hasPasswords = true;
  let count = 0;

  const nextId = (kind: string) => {
    count += 1;
    return `${kind}_${count}`;
  };

  function addAccount(account: NewAccount): Account {
    const email = normalEmail(account.email);
    const added = { ...account, email, id: nextId('user') };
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

  function checkPassword(account: Account, password: string): void {
    if (account.password !== password) throw new ServiceRefusal('form_password_incorrect');
  }

  function checkNewPassword(password: string): void {
    if (password.length < 8) throw new ServiceRefusal('form_password_length_too_short');
  }

  function startVerification(id: string, email: string, password = ''): void {
    verifications.set(id, { email, password, code: '', isDone: false });
  }

  function verificationOf(id: string): Verification {
    const verification = verifications.get(id);
    if (!verification) throw new ServiceRefusal('resource_not_found');
    return verification;
  }

  function sendCode(id: string, subject: string): void {
    const verification = verificationOf(id);
    if (verification.isDone) throw new ServiceRefusal('verification_already_verified');
    verification.code = String(randomInt(100_000, 1_000_000));
    const { email: to, code } = verification;
    mailbox.push({ to, subject, code, at: new Date(clock()).toISOString() });
  }

  function checkCode(id: string, code: string): Verification {
    const verification = verificationOf(id);
    if (verification.isDone) throw new ServiceRefusal('verification_already_verified');
    if (verification.code !== code) throw new ServiceRefusal('form_code_incorrect');
    verification.isDone = true;
    return verification;
  }

  const routes = new Hono();
  routes.onError((error, context) => {
    if (!(error instanceof ServiceRefusal)) throw error;
    return context.json(error.body, error.status);
  });

  // For tests.
  routes.post('/behaviour', async (context) => {
    hasPasswords = !(await context.req.json()).withoutPasswords;
    return context.body(null, 204);
  });

  routes.post('/sign-ins', async (context) => {
    const { identifier, password } = await context.req.json();
    const account = accounts.get(normalEmail(identifier));
    if (!account) throw new ServiceRefusal('form_identifier_not_found');
    checkPassword(account, password);
    return context.json({ id: nextId('sia'), status: 'complete', sessionId: openSession(account.email) });
  });

  routes.post('/google', async (context) => {
    const email = normalEmail((await context.req.json()).email);
    if (!accounts.has(email)) addAccount({ email, password: randomUUID(), firstName: 'Google', lastName: 'User' });
    return context.json({ id: nextId('sia'), status: 'complete', sessionId: openSession(email) });
  });

  routes.post('/sign-ups', async (context) => {
    const { emailAddress, password } = await context.req.json();
    const email = normalEmail(emailAddress);
    if (accounts.has(email)) throw new ServiceRefusal('form_identifier_exists');
    checkNewPassword(password);
    const id = nextId('sua');
    startVerification(id, email, password);
    return context.json({ id, status: 'missing_requirements', sessionId: null });
  });
  routes.post('/sign-ups/:id/mail', (context) => {
    sendCode(context.req.param('id'), 'Your verification code');
    return context.body(null, 204);
  });
  routes.post('/sign-ups/:id/code', async (context) => {
    const id = context.req.param('id');
    const { email, password } = checkCode(id, (await context.req.json()).code);
    addAccount({ email, password, firstName: '', lastName: '' });
    return context.json({ id, status: 'complete', sessionId: openSession(email) });
  });

  routes.post('/resets', async (context) => {
    const email = normalEmail((await context.req.json()).identifier);
    if (!accounts.has(email)) throw new ServiceRefusal('form_identifier_not_found');
    const id = nextId('reset');
    startVerification(id, email);
    sendCode(id, 'Your reset code');
    return context.json({ id, status: 'needs_first_factor', sessionId: null });
  });
  routes.post('/resets/:id/code', async (context) => {
    const id = context.req.param('id');
    checkCode(id, (await context.req.json()).code);
    return context.json({ id, status: 'needs_new_password', sessionId: null });
  });
  routes.post('/resets/:id/password', async (context) => {
    const id = context.req.param('id');
    const { password } = await context.req.json();
    const { email, isDone } = verificationOf(id);
    const account = accounts.get(email);
    if (!isDone || !account) throw new ServiceRefusal('resource_not_found');
    checkNewPassword(password);
    account.password = password;
    verifications.delete(id);
    return context.json({ id, status: 'complete', sessionId: openSession(email) });
  });

  routes.get('/sessions/:id', (context) => {
    const { id, email, firstName, lastName } = accountOf(context.req.param('id'));
    const identity = { id, email, firstName, lastName, imageUrl: null };
    return context.json({ ...identity, hasPassword: hasPasswords, emailAddressId: `mail_${id}` });
  });
  routes.post('/sessions/:id/token', async (context) => {
    const sessionId = context.req.param('id');
    if (!sessions.has(sessionId)) return context.json({ token: null });
    const { email } = accountOf(sessionId);
    const exp = Math.floor(Date.now() / 1000) + TOKEN_LIFE_S;
    return context.json({ token: await sign({ email, sessionId, exp }, tokenSecret) });
  });
  routes.post('/sessions/:id/verification/mail', (context) => {
    const id = context.req.param('id');
    startVerification(id, accountOf(id).email);
    sendCode(id, 'Your verification code');
    return context.body(null, 204);
  });
  routes.post('/sessions/:id/verification', async (context) => {
    const id = context.req.param('id');
    const { strategy, password, code } = await context.req.json();
    if (strategy === 'email_code') checkCode(id, code);
    else if (hasPasswords) checkPassword(accountOf(id), password);
    else throw new ServiceRefusal('strategy_for_user_invalid');
    return context.json({ status: 'complete' });
  });
  routes.delete('/sessions/:id', (context) => {
    sessions.delete(context.req.param('id'));
    return context.body(null, 204);
  });

  return {
    routes,
    /** Null if the token is forged or too old, or if its session has ended. */
    async verifyToken(token: string): Promise<{ email: string; sessionId: string } | null> {
      const claims = await verify(token, tokenSecret, 'HS256').catch(() => null);
      const sessionId = String(claims?.sessionId);
      return claims && sessions.has(sessionId) ? { email: String(claims.email), sessionId } : null;
    },
    endSession: (sessionId: string) => void sessions.delete(sessionId),
    userByEmail: (email: string) => accounts.get(normalEmail(email)),
    seedUser: (account: NewAccount) => void addAccount(account),
    reset(): void {
      for (const rows of [accounts, sessions, verifications]) rows.clear();
      hasPasswords = true;
    },
  };
}

export type SignInService = ReturnType<typeof createSignInService>;
