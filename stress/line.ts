import type { Backend } from '../dev-backend/backend';
import type { Random } from '../dev-backend/core/random';
import { inRealTime, wait } from './clock';
import type { Sights } from './sights';

/** What a weak line does to a call. */
type Trouble = 'request lost' | 'reply lost' | 'failure' | 'gateway' | 'gateway after';

const TROUBLES: Trouble[] = ['request lost', 'reply lost', 'reply lost', 'failure', 'gateway', 'gateway after'];

const cut = () => new TypeError('Network request failed');
const forever = () => new Promise<never>(() => undefined);

async function readWhole(reply: Response) {
  const { status, headers } = reply;
  return { status, headers, body: status === 204 ? null : await reply.text() };
}

export interface Line {
  isOnline: boolean;
  /** How often something happens to a write. Reads fare a little better. */
  badness: number;
}

const failure = (trouble: Trouble) =>
  trouble.startsWith('gateway')
    ? new Response('<h1>Bad gateway</h1>', { status: 502 })
    : Response.json({ detail: 'The backend failed.' }, { status: 500 });

interface Way {
  backend: Backend;
  random: Random;
  line: Line;
  sights: Sights;
  isOpen: () => boolean;
}

/** The way from one phone to the backend. What an app asked for that has been closed since never comes back to it. */
export function createLine({ backend, random, line, sights, isOpen }: Way): typeof fetch {
  const slow = () => wait(random.chance(0.1) ? random.between(1000, 25_000) : random.between(20, 400));
  let deadUntil = 0;
  const isDead = () => !line.isOnline || Date.now() < deadUntil;
  /** Whoever loses a call often has no line for a while. */
  function lose() {
    if (random.chance(0.5)) deadUntil = Date.now() + random.between(500, 5000);
    return cut();
  }

  return (async (url: string, init: RequestInit = {}) => {
    if (!isOpen()) return forever();
    const { method = 'GET' } = init;
    const call = sights.follow(method, url);
    const isWrite = method !== 'GET';
    const trouble = random.chance(isWrite ? line.badness : line.badness / 4) ? random.pick(TROUBLES) : undefined;
    await slow();
    if (isDead()) throw cut();
    if (trouble === 'request lost') throw lose();
    if (trouble === 'failure' || trouble === 'gateway') return failure(trouble);
    const reply = await inRealTime(async () => {
      const handle = async () => readWhole(await backend.fetch(url, { ...init, signal: undefined }));
      const { body, ...rest } = await call.atBackend(handle);
      return new Response(body, rest);
    });
    await slow();
    if (!isOpen()) return forever();
    if (isDead()) throw cut();
    if (trouble === 'reply lost') throw lose();
    if (trouble) return failure(trouble);
    if (reply.ok) call.answered();
    return reply;
  }) as unknown as typeof fetch;
}
