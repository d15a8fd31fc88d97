import { describeBody, type RawBody } from './body';
import { Refusal } from './refusal';

/** The body as a text to compare, or only these fields of it. */
function bodyText(rawBody: RawBody, fields: true | readonly string[] | undefined): string {
  const body = describeBody(rawBody);
  if (!Array.isArray(fields)) return JSON.stringify(body);
  return JSON.stringify(fields.map((field) => (body as Record<string, unknown> | null)?.[field]));
}

/** Carries out each "Idempotency-Key" once. A repeated call gets the first reply. */
export function createIdempotentCalls() {
  const calls = new Map<string, { body: string; reply: Promise<Response> }>();

  async function runOnce(
    key: string,
    rawBody: RawBody,
    comparedFields: true | readonly string[] | undefined,
    run: () => Promise<Response>,
  ): Promise<Response> {
    const body = bodyText(rawBody, comparedFields);
    const earlier = calls.get(key);
    if (earlier && earlier.body !== body) {
      const detail = 'This Idempotency-Key was already used for something else.';
      throw new Refusal(409, { code: 'IDEMPOTENCY_CONFLICT', detail });
    }
    const call = earlier ?? { body, reply: run() };
    calls.set(key, call);
    try {
      return (await call.reply).clone();
    } catch (error) {
      // The call has failed, so the key may be used again.
      calls.delete(key);
      throw error;
    }
  }

  return { runOnce, forgetAll: () => calls.clear() };
}
