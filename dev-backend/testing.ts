import { randomUUID } from 'node:crypto';
import { openSession } from './auth/sessions';
import type { Backend } from './backend';
import type { Data } from './core/data';

interface Reply {
  status: number;
  // biome-ignore lint/suspicious/noExplicitAny: tests read fields of any reply
  body: any;
  headers: Headers;
}

type Fields = Record<string, string | string[] | Blob>;

/** A multipart body; a list becomes one part for each of its values. */
export function multipart(fields: Fields): FormData {
  const body = new FormData();
  for (const [name, value] of Object.entries(fields)) {
    for (const part of Array.isArray(value) ? value : [value]) body.append(name, part as string);
  }
  return body;
}

/** A store with open orders can't be deleted. */
export function cancelOrders({ purchaseOrders }: Data): void {
  for (const { id } of purchaseOrders.all()) purchaseOrders.update(id, { status: 'cancelled' });
}

/** Makes calls as one of the demo people, from a device that is signed in already. */
export function signedIn(backend: Backend, name: string, organization?: number) {
  const user = backend.data.users.find((row) => row.email === `${name}@acme.example`);
  if (!user) throw new Error(`There is no ${name}`);
  const { token, row } = openSession(backend.data, user.id, `test-${name}`, new Headers(), backend.clock());

  let current = token;

  async function call(method: string, path: string, body?: unknown, headers: HeadersInit = {}): Promise<Reply> {
    const isForm = body instanceof FormData;
    const response = await backend.fetch(`http://backend.test/api${path}`, {
      method,
      body: body === undefined || isForm ? (body as BodyInit) : JSON.stringify(body),
      headers: {
        'X-Session-Token': current,
        ...(organization ? { 'X-Organization-Id': String(organization) } : {}),
        ...(body === undefined || isForm ? {} : { 'Content-Type': 'application/json' }),
        ...headers,
      },
    });
    current = response.headers.get('x-session-token') ?? current;
    const text = await response.text();
    const isJson = response.headers.get('content-type')?.includes('json');
    return { status: response.status, body: isJson ? JSON.parse(text) : text, headers: response.headers };
  }

  return { user, session: row, token, call };
}

/** Makes a call as a colleague on another phone. */
export async function sendElsewhere(backend: Backend, path: string, body: object, method = 'POST') {
  const key = { 'Idempotency-Key': randomUUID() };
  const reply = await signedIn(backend, 'owner', 11).call(method, path, body, key);
  if (reply.status >= 300) throw new Error(`The colleague was refused: ${JSON.stringify(reply)}`);
}
