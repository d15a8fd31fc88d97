import { act, screen, waitFor } from '@testing-library/react-native';
import type { ComponentType } from 'react';
import type { AlertRecord } from '@/core/alerts/alert-context';
import * as alertSlots from '@/core/alerts/alert-slots';
import { holdReadingMoment } from '@/testing/hold-reading-moment';
import { createBackend, openApp, openPage } from '@/testing/open-page';
import type { Backend } from '../../dev-backend/backend';

type Page = Awaited<ReturnType<typeof openPage>>;
type PageOptions = Parameters<typeof openPage>[1];

const { createAlertSlots } = alertSlots;

/** One write of the app: how a user gets to it, and how to see what came of it. */
export interface Write {
  name: string;
  as: NonNullable<PageOptions>['as'];
  /** The page by itself, or the address of one that needs the app around it. */
  page: ComponentType | string;
  params?: (data: Backend['data']) => object;
  /** What has to be there first. */
  prepare?: (data: Backend['data']) => void;
  /** All that comes before the button that sends it, on a page that has just opened. */
  enter?: (page: Page) => Promise<void>;
  /** That button, and those of the questions that follow. */
  press: (string | RegExp)[];
  /** The call that it makes, as "POST /organizations/11/tasks/". */
  call: RegExp;
  /** How often it was done: counted anew from the backend's data each time. */
  done: (data: Backend['data']) => number;
}

/** What happens to the first call of a write. */
type Trouble = 'request lost' | 'reply lost' | 'gateway after' | 'another phone';

const cut = () => new TypeError('Network request failed');

/** A line between the app and its backend. */
function createLine(backend: Backend, call: RegExp) {
  const { fetch } = backend;
  const line = { trouble: undefined as Trouble | undefined, isCut: false, underWay: 0, calls: 0 };

  async function carry(trouble: Trouble | undefined, given: Parameters<typeof fetch>) {
    if (trouble === 'request lost') throw cut();
    if (trouble === 'another phone') {
      const headers = new Headers(given[1]?.headers);
      if (headers.has('Idempotency-Key')) headers.set('Idempotency-Key', 'of-another-phone');
      await fetch(given[0], { ...given[1], headers });
    }
    const reply = await fetch(...given);
    if (trouble === 'gateway after') return new Response('<h1>Bad gateway</h1>', { status: 502 });
    if (trouble) throw cut();
    return reply;
  }

  backend.fetch = async (...given) => {
    const [url, { method = 'GET' } = {}] = given;
    const isWrite = call.test(`${method} ${new URL(String(url)).pathname.replace('/api', '')}`);
    line.underWay += 1;
    line.calls += 1;
    try {
      if (line.isCut) throw cut();
      if (!isWrite) return await fetch(...given);
      const { trouble } = line;
      line.trouble = undefined;
      // Whoever loses an answer has no line for a while.
      line.isCut = trouble !== undefined && trouble !== 'gateway after';
      return await carry(trouble, given);
    } finally {
      line.underWay -= 1;
    }
  };
  return line;
}

const QUIET_TURNS = 15;
const turn = () => new Promise((resolve) => setTimeout(resolve, 10));

const UNKNOWN = /^No answer came/;
/** True, whoever did it. */
const TRUE_ANYWAY = /already|no longer|nothing was sent/i;

async function open(write: Write) {
  const backend = createBackend({ variants: 10, sales: 20 });
  write.prepare?.(backend.data);
  const line = createLine(backend, write.call);
  const before = write.done(backend.data);
  const done = () => write.done(backend.data) - before;

  const told: AlertRecord[] = [];
  jest.spyOn(alertSlots, 'createAlertSlots').mockImplementation(() => {
    const slots = createAlertSlots();
    slots.subscribe(() => {
      const { message, questions } = slots.getState();
      for (const alert of [message, ...questions]) if (alert.visible && !told.includes(alert)) told.push(alert);
    });
    return slots;
  });

  const options = { as: write.as, backend };
  const page =
    typeof write.page === 'string'
      ? await openApp(write.page, options)
      : await openPage(write.page, { ...options, params: write.params?.(backend.data) });

  /** Until nothing is asked for any more, and what came of it is drawn. */
  async function settle() {
    for (let quiet = 0, calls = line.calls; quiet < QUIET_TURNS; quiet += 1) {
      await act(turn);
      if (line.underWay || line.calls !== calls) quiet = 0;
      calls = line.calls;
    }
  }

  const isShut = (name: string | RegExp) => screen.queryByRole('button', { name, disabled: true }) !== null;

  /** Presses the button and answers what it asks; says what the user has read last. */
  async function send(press: (name: string | RegExp) => Promise<unknown> = page.press) {
    const read = told.length;
    for (const name of write.press) {
      // It may take nothing yet, right after a failure.
      await waitFor(() => expect(isShut(name)).toBe(false));
      await press(name);
    }
    await settle();
    if (screen.queryByText('The same one')) {
      await page.press('The same one');
      await settle();
    }
    return told.slice(read).findLast(({ kind }) => kind !== 'banner');
  }

  return { page, line, done, settle, send, told };
}

type Opened = Awaited<ReturnType<typeof open>>;

const isFailure = (alert?: AlertRecord) => alert?.variant === 'error';

/** A user whose line comes back does what the message says: they try again where it says that nobody knows. */
async function tryAgain({ line, send, done }: Opened, again: () => Promise<unknown>) {
  const first = await send();
  const made = done();
  const text = first?.message ?? '';
  if (made && isFailure(first) && !UNKNOWN.test(text)) throw new Error(`It was done, and the app says "${text}".`);
  if (!made && !isFailure(first)) throw new Error(`It was not done, and the app says "${text}".`);
  line.isCut = false;
  if (!isFailure(first)) return made;
  await again();
  const last = await send();
  if (isFailure(last) && !TRUE_ANYWAY.test(last?.message ?? '')) {
    throw new Error(`It was done, and the app says "${last?.message}" in the end.`);
  }
  return made || 1;
}

const stay = async () => undefined;

/** What a user and a line do to a write. Each gives how often it should have been done. */
export const conditions: Record<string, (opened: Opened, write: Write) => Promise<number>> = {
  'two quick taps': async ({ page, send }) => {
    await send(page.doubleTap);
    return 1;
  },
  'a second tap after the answer': async ({ page, send, settle }, { press: [button = ''] }) => {
    const endMoment = holdReadingMoment();
    await send();
    if (screen.queryByRole('button', { name: button })) await page.press(button);
    await settle();
    endMoment();
    return 1;
  },
  'the request is lost': (opened) => {
    opened.line.trouble = 'request lost';
    return tryAgain(opened, stay);
  },
  'the reply is lost': (opened) => {
    opened.line.trouble = 'reply lost';
    return tryAgain(opened, stay);
  },
  'a gateway answers after it was done': (opened) => {
    opened.line.trouble = 'gateway after';
    return tryAgain(opened, stay);
  },
  'the app ends after the reply was lost': (opened, { enter }) => {
    opened.line.trouble = 'reply lost';
    return tryAgain(opened, async () => {
      await opened.page.restart();
      await enter?.(opened.page);
    });
  },
  'a second phone does the same, and the reply is lost': (opened) => {
    opened.line.trouble = 'another phone';
    return tryAgain(opened, stay);
  },
};

/** Plays a write under one condition, and fails where something else came of it than its user meant. */
export async function play(write: Write, condition: string) {
  const opened = await open(write);
  await write.enter?.(opened.page);
  const meant = await conditions[condition]?.(opened, write);
  const was = opened.done();
  if (was !== meant) {
    const heard = opened.told.map(({ title, message }) => `${title}: ${message}`).join('\n');
    throw new Error(`Meant ${meant} times, done ${was} times. The app said:\n${heard}`);
  }
}
