import { createHmac, randomBytes } from 'node:crypto';

const LIFE_MS = 60_000;

interface Claims {
  userId: string;
  email: string;
  sessionId: string;
}

const encode = (value: object) => Buffer.from(JSON.stringify(value)).toString('base64url');

/** Signed tokens that prove a user's identity for a minute. */
export function createTokens(clock: () => number) {
  const secret = randomBytes(32);
  const sign = (text: string) => createHmac('sha256', secret).update(text).digest('base64url');

  return {
    issue({ userId, email, sessionId }: Claims): string {
      const text = `${encode({ alg: 'HS256', typ: 'JWT' })}.${encode({ sub: userId, email, sid: sessionId, exp: clock() + LIFE_MS })}`;
      return `${text}.${sign(text)}`;
    },
    read(token: string): Claims | null {
      const [head, payload, signature] = token.split('.');
      if (!payload || signature !== sign(`${head}.${payload}`)) return null;
      const { sub, email, sid, exp } = JSON.parse(Buffer.from(payload, 'base64url').toString());
      return exp > clock() ? { userId: sub, email, sessionId: sid } : null;
    },
  };
}
