import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import type { ComponentType } from 'react';
import type { AlertRecord } from '@/core/alerts/alert-context';
import * as alertSlots from '@/core/alerts/alert-slots';
import { READING_MS } from '@/core/use-hold-true';
import { holdReadingMoment } from '@/testing/hold-reading-moment';
import { createBackend, openApp, openPage } from '@/testing/open-page';
import type { Backend } from '../../dev-backend/backend';
import { UNCLEAR } from '../unclear';

type Page = Awaited<ReturnType<typeof openPage>>;
type Name = string | RegExp;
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
  press: Name[];
  /** Those that try once more, where they are others. */
  again?: Name[];
  /** The answer that lets the same go out once more, where the app asks. Whoever sees that it was done says no. */
  anew?: string;
  /** The call that it makes, as "POST /organizations/11/tasks/". */
  call: RegExp;
  /** How often it was done: counted anew from the backend's data each time. */
  done: (data: Backend['data']) => number;
  /** It changes what is there: whoever opens the app again sees that, and enters nothing a second time. */
  isChange?: true;
}

/** What happens to the first call of a write. */
type Trouble = 'request lost' | 'reply lost' | 'failure after' | 'another phone' | 'a page instead';

const cut = () => new TypeError('Network request failed');
/** What a hotel's network answers to whoever has not signed in there. */
const pageOfSomebodyElse = () => new Response('<!DOCTYPE html><title>Welcome</title>', { status: 200 });

/** A line between the app and its backend. */
function createLine(backend: Backend, call: RegExp) {
  const { fetch } = backend;
  const line = { trouble: undefined as Trouble | undefined, isCut: false, isShut: false, underWay: 0, calls: 0 };

  async function carry(trouble: Trouble | undefined, given: Parameters<typeof fetch>) {
    if (trouble === 'request lost') throw cut();
    if (trouble === 'another phone') {
      const headers = new Headers(given[1]?.headers);
      if (headers.has('Idempotency-Key')) headers.set('Idempotency-Key', 'of-another-phone');
      await fetch(given[0], { ...given[1], headers });
    }
    const reply = await fetch(...given);
    if (trouble === 'failure after') return Response.json({ detail: 'Internal error' }, { status: 500 });
    if (trouble) throw cut();
    return reply;
  }

  backend.fetch = async (...given) => {
    const [url, { method = 'GET' } = {}] = given;
    const isWrite = call.test(`${method} ${new URL(String(url)).pathname.replace('/api', '')}`);
    line.underWay += 1;
    line.calls += 1;
    try {
      if (line.isShut) return pageOfSomebodyElse();
      if (line.isCut) throw cut();
      if (!isWrite) return await fetch(...given);
      const { trouble } = line;
      line.trouble = undefined;
      line.isShut = trouble === 'a page instead';
      if (line.isShut) return pageOfSomebodyElse();
      // Whoever loses an answer has no line for a while.
      line.isCut = trouble !== undefined && trouble !== 'failure after';
      return await carry(trouble, given);
    } finally {
      line.underWay -= 1;
    }
  };
  return line;
}

const QUIET_TURNS = 15;
const turn = () => new Promise((resolve) => setTimeout(resolve, 10));

/** True, whoever did it. */
const TRUE_ANYWAY = /already|no longer|not found|is not in|nothing was sent/i;

async function open(write: Write) {
  const backend = createBackend();
  write.prepare?.(backend.data);
  const line = createLine(backend, write.call);
  const before = write.done(backend.data);
  const done = () => write.done(backend.data) - before;

  const told: AlertRecord[] = [];
  /** A question stands over the page, and waits for its answer. */
  let isAsked = false;
  jest.spyOn(alertSlots, 'createAlertSlots').mockImplementation(() => {
    const slots = createAlertSlots();
    slots.subscribe(() => {
      const { message, questions } = slots.getState();
      isAsked = questions.length > 0;
      for (const alert of [message, ...questions]) if (alert.visible && !told.includes(alert)) told.push(alert);
    });
    return slots;
  });

  const options = { as: write.as, backend };
  const page =
    typeof write.page === 'string'
      ? await openApp(write.page, options)
      : await openPage(write.page, { ...options, params: write.params?.(backend.data) });

  /** Until nothing is asked for any more, not even after a pause, and what came of it is drawn. */
  async function settle() {
    for (let quiet = 0, calls = line.calls; quiet < QUIET_TURNS; quiet += 1) {
      await act(turn);
      const isBusy = !isAsked && screen.queryAllByRole('button', { busy: true }).length > 0;
      if (line.underWay || line.calls !== calls || isBusy) quiet = 0;
      calls = line.calls;
    }
  }

  const isThere = (name: Name) =>
    [screen.queryAllByText(name), screen.queryAllByLabelText(name)].some(({ length }) => length > 0);
  const isShut = (name: Name) => screen.queryAllByRole('button', { name, disabled: true }).length > 0;

  /** So many messages had come before the last press. */
  let read = 0;

  /** Presses the buttons and answers what is asked then; gives the failure of which the user reads, if any. */
  async function send(buttons = write.press, press: (name: Name) => Promise<unknown> = page.press) {
    read = told.length;
    for (const name of buttons) await press(name);
    await settle();
    for (const [question, answer] of [
      ['The same one', 'The same one'],
      [write.anew, done() ? 'Cancel' : write.anew],
    ]) {
      if (!question || !answer || !screen.queryByText(question)) continue;
      await page.press(answer);
      await settle();
    }
    return failure();
  }

  /** What the user reads of a failure since the last press. */
  function failure() {
    const last = told.slice(read).findLast(({ kind }) => kind !== 'banner');
    // Some pages say it in a window that has to be closed.
    const isFailure = last && (last.variant === 'error' || last.title === 'Error' || UNCLEAR.test(last.message));
    if (last) return isFailure ? last.message : undefined;
    // Conversations say it beside what was written. A message may still stand from before.
    const isBeside = !told.some(({ message }) => UNCLEAR.test(message)) && screen.queryAllByText(UNCLEAR).length > 0;
    return isBeside ? 'No answer came' : undefined;
  }

  return { page, line, done, settle, send, failure, told, isThere, isShut, isAsked: () => isAsked };
}

type Opened = Awaited<ReturnType<typeof open>>;

/** A user whose line comes back does what the message says: they try again where it says that nobody knows. */
async function tryAgain(opened: Opened, write: Write, isRestarted = false) {
  const { page, line, send, failure, done, settle, isThere, isShut } = opened;
  await send();
  if (line.trouble) throw new Error(`No such call was made: ${write.call}`);
  const made = done();
  // Before it says that nobody knows, the app tries for a while to find out.
  if (!made) await waitFor(() => expect(failure()).toBeTruthy());
  const first = failure();
  if (made && first && !UNCLEAR.test(first)) throw new Error(`It was done, and the app says "${first}".`);
  Object.assign(line, { isCut: false, isShut: false });
  if (!first) return made;

  if (isRestarted) await page.restart();
  await settle();
  for (const refresh of ['OK', 'Refresh order', 'Try again']) {
    if (!isThere(refresh)) continue;
    await page.press(refresh);
    await settle();
  }
  if (isRestarted && made && write.isChange) return made;
  const buttons = (!isRestarted && write.again) || write.press;
  const [button = ''] = buttons;
  const isSeen = () => Boolean(made && write.isChange && !isThere(button));
  // With some failures the window closes in which it was entered.
  if (isRestarted || !(isThere(button) || isSeen())) await write.enter?.(page);
  // Nor does it take anything right after a failure.
  const mayPress = () => expect(isSeen() || !isShut(button)).toBe(true);
  await waitFor(mayPress, { timeout: 2 * READING_MS }).catch(() => undefined);
  // One that stays shut has nothing left to do.
  if (isSeen() || (made && isShut(button))) return made;
  const last = await send(buttons);
  if (last && !TRUE_ANYWAY.test(last)) throw new Error(`It was done, and the app says "${last}" in the end.`);
  return made || 1;
}

/** What a user and a line do to a write. Each gives how often it should have been done. */
export const conditions: Record<string, (opened: Opened, write: Write) => Promise<number>> = {
  'two quick taps': async ({ page, send }) => {
    await send(undefined, page.doubleTap);
    return 1;
  },
  'a second tap after the answer': async ({ send, settle, isAsked }, { press: [name] }) => {
    const endMoment = holdReadingMoment();
    try {
      await send();
      const button = screen.queryByRole('button', { name });
      if (button && !isAsked()) await fireEvent.press(button);
      await settle();
    } finally {
      endMoment();
    }
    return 1;
  },
  'the request is lost': (opened, write) => {
    opened.line.trouble = 'request lost';
    return tryAgain(opened, write);
  },
  'the reply is lost': (opened, write) => {
    opened.line.trouble = 'reply lost';
    return tryAgain(opened, write);
  },
  'a web page comes in place of the reply': (opened, write) => {
    opened.line.trouble = 'a page instead';
    return tryAgain(opened, write);
  },
  'the backend fails after it was done': (opened, write) => {
    opened.line.trouble = 'failure after';
    return tryAgain(opened, write);
  },
  'the app ends after the reply was lost': (opened, write) => {
    opened.line.trouble = 'reply lost';
    return tryAgain(opened, write, true);
  },
  'a second phone does the same, and the reply is lost': (opened, write) => {
    opened.line.trouble = 'another phone';
    return tryAgain(opened, write);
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
