import { act, fireEvent, screen, waitFor, within } from '@testing-library/react-native';
import type { ComponentType } from 'react';
import type { AlertRecord } from '@/core/alerts/alert-context';
import * as alertSlots from '@/core/alerts/alert-slots';
import { READING_MS } from '@/core/use-hold-true';
import { queryClient } from '@/shell/root-layout';
import { holdReadingMoment } from '@/testing/hold-reading-moment';
import { createBackend, openApp, openPage } from '@/testing/open-page';
import type { Backend } from '../../dev-backend/backend';
import type { Collection, Row } from '../../dev-backend/core/collection';
import type { Collections } from '../../dev-backend/core/data';
import { multipart, signedIn } from '../../dev-backend/testing';
import { UNCLEAR } from '../unclear';

type Page = Awaited<ReturnType<typeof openPage>>;
type Name = string | RegExp;
type PageOptions = Parameters<typeof openPage>[1];

const { createAlertSlots } = alertSlots;

/** What a write makes, and what else is done with it while its maker waits for an answer. */
type NewRecord = {
  [Name in keyof Collections]: {
    in: Name;
    /** Another one like it makes no sense, whoever makes it. */
    isOne?: true;
    /** What a colleague corrects in it, where somebody may. One who makes the like makes it with these. */
    corrected?: Collections[Name] extends Collection<infer Made> ? Partial<Made> : never;
    /** What else is entered into the same form: a text for each of these fields, or whatever it takes. */
    other?: Record<string, string> | ((page: Page) => Promise<unknown>);
  };
}[keyof Collections];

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
  /** The call that it makes, as "POST /organizations/11/tasks/". */
  call: RegExp;
  /** How often it was done: counted anew from the backend's data each time. */
  done: (data: Backend['data']) => number;
  /** It changes what is there: whoever opens the app again sees that, and enters nothing a second time. */
  isChange?: true;
  /** For what the backend keeps by itself, and not by what it is about: a rating of an order stands there but once. */
  record?: NewRecord;
}

/** What happens to the first call of a write. */
type Trouble =
  | 'request lost'
  | 'reply lost'
  | 'failure after'
  | 'nothing in it'
  | 'another phone'
  | 'a colleague instead'
  | 'a page instead';

const cut = () => new TypeError('Network request failed');
/** What a hotel's network answers to whoever has not signed in there. */
const pageOfSomebodyElse = () => new Response('<!DOCTYPE html><title>Welcome</title>', { status: 200 });

/** A line between the app and its backend. */
function createLine(backend: Backend, { call, as }: Write) {
  const { fetch } = backend;
  const line = {
    trouble: undefined as Trouble | undefined,
    hasFailed: false,
    /** What was sent last. */
    body: '',
    isCut: false,
    isShut: false,
    underWay: 0,
    calls: 0,
  };

  async function carry(trouble: Trouble | undefined, given: Parameters<typeof fetch>) {
    if (trouble === 'request lost') throw cut();
    const headers = new Headers(given[1]?.headers);
    if (headers.has('Idempotency-Key')) headers.set('Idempotency-Key', 'of-another-phone');
    const sendElsewhere = () => fetch(given[0], { ...given[1], headers });
    if (trouble === 'another phone') await sendElsewhere();
    if (trouble === 'a colleague instead') {
      const own = headers.get('X-Session-Token') ?? '';
      headers.set('X-Session-Token', signedIn(backend, as === 'owner' ? 'partner' : 'owner').token);
      const { ok } = await sendElsewhere();
      headers.set('X-Session-Token', own);
      // What is theirs alone, they have done on another phone.
      if (!ok) await sendElsewhere();
      throw cut();
    }
    const reply = await fetch(...given);
    if (trouble === 'failure after') return Response.json({ detail: 'Internal error' }, { status: 500 });
    if (trouble === 'nothing in it') return reply.ok ? new Response('') : reply;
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
      line.body = String(given[1]?.body);
      line.trouble = undefined;
      line.hasFailed ||= trouble !== undefined;
      line.isShut = trouble === 'a page instead';
      if (line.isShut) return pageOfSomebodyElse();
      // Whoever loses an answer has no line for a while.
      line.isCut = trouble !== undefined && !['failure after', 'nothing in it'].includes(trouble);
      return await carry(trouble, given);
    } finally {
      line.underWay -= 1;
    }
  };
  return line;
}

/** Whether it asks about an earlier try. Other choices lead on from what was done. */
const isQuestion = ({ message, buttons = [] }: AlertRecord) =>
  buttons.length > 1 && /last try|was sent|may have been done/.test(message);

const QUIET_TURNS = 15;
const turn = () => new Promise((resolve) => setTimeout(resolve, 10));

/** Said of a record that holds all that was entered. */
const THERE = /^This is there already/;
/** True, whoever did it. */
const TRUE_ANYWAY = /already|no longer|any more|not found|is not in|nothing was sent/i;

/** A message may bear the name of the button that it is about. */
const isInMessage = ({ props, parent }: ReturnType<typeof screen.getByText>): boolean =>
  /^alert/.test(props.role) || (parent !== null && isInMessage(parent));

async function open(write: Write) {
  const backend = createBackend();
  write.prepare?.(backend.data);
  const line = createLine(backend, write);
  const before = write.done(backend.data);
  const done = () => write.done(backend.data) - before;

  const told: AlertRecord[] = [];
  /** Stands over the page, and waits for its answer. */
  let question: AlertRecord | undefined;
  jest.spyOn(alertSlots, 'createAlertSlots').mockImplementation(() => {
    const slots = createAlertSlots();
    slots.subscribe(() => {
      const { message, questions } = slots.getState();
      question = questions[0];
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
      const isBusy = !question && screen.queryAllByRole('button', { busy: true }).length > 0;
      if (line.underWay || line.calls !== calls || isBusy) quiet = 0;
      calls = line.calls;
    }
  }

  const isThere = (name: Name) =>
    [...screen.queryAllByText(name), ...screen.queryAllByLabelText(name)].some((found) => !isInMessage(found));
  const isShut = (name: Name) => screen.queryAllByRole('button', { name, disabled: true }).length > 0;

  /** So many messages had come before the last press. */
  let read = 0;

  /** The questions that were answered. */
  const answered: string[] = [];

  /** What the user knows: whether one that they mean isn't there yet. */
  const user = { isMissing: () => done() < 1 };

  /** Presses the buttons and answers what is asked then; gives the failure of which the user reads, if any. */
  async function send(buttons = write.press, press: (name: Name) => Promise<unknown> = page.press) {
    read = told.length;
    for (const name of buttons) await press(name);
    await settle();
    while (question && isQuestion(question)) {
      const { title, message, buttons: [no, yes, there] = [] } = question;
      if (!line.hasFailed) throw new Error(`Nothing was lost, and the app asks "${title}".`);
      if (answered.includes(title)) throw new Error(`It asks "${title}" once more.`);
      answered.push(title);
      const answer = () => {
        if (/counts only once/.test(message)) return no;
        if (there) return user.isMissing() ? no : there;
        return user.isMissing() !== (title === 'Is it there already?') ? yes : no;
      };
      await page.press(answer()?.text ?? '');
      await settle();
    }
    return failure();
  }

  /** What the user reads last since that press. */
  const lastTold = () => told.slice(read).findLast((alert) => alert.kind !== 'banner' && !isQuestion(alert));

  /** The same, if it is a failure. */
  function failure() {
    const last = lastTold();
    // Some pages say it in a window that has to be closed.
    const isFailure = ({ variant, title, message }: (typeof told)[0]) =>
      variant === 'error' || title === 'Error' || UNCLEAR.test(message) || /, no longer /.test(message);
    if (last) return isFailure(last) ? last.message : undefined;
    // Conversations say it beside what was written. A message may still stand from before.
    const isBeside = !told.some(({ message }) => UNCLEAR.test(message)) && screen.queryAllByText(UNCLEAR).length > 0;
    return isBeside ? 'No answer came' : undefined;
  }

  const isAsked = () => question !== undefined;
  const { data } = backend;
  return { data, page, line, user, done, settle, send, lastTold, failure, told, isThere, isShut, isAsked };
}

type Opened = Awaited<ReturnType<typeof open>>;

type Pause = {
  isRestarted?: boolean;
  /** What happens before they press again. */
  meanwhile?: () => Promise<void>;
};

/** A user whose line comes back does what the message says: they try again where it says that nobody knows. */
async function tryAgain(opened: Opened, write: Write, { isRestarted, meanwhile }: Pause = {}) {
  const { page, line, user, send, failure, done, settle, isThere, isShut } = opened;
  async function closeMessage() {
    for (const name of ['OK', 'Refresh order', 'Try again']) {
      // What lies beneath a window takes no press.
      const window = screen.container.queryAll(({ type }) => type === 'Modal').at(-1);
      if (!(window ? within(window) : screen).queryByRole('button', { name })) continue;
      await page.press(name);
      await settle();
    }
  }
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
  await closeMessage();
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
  await meanwhile?.();
  let last = await send(buttons).catch((error) => {
    // The page may show only now that it was done.
    if (!isSeen()) throw error;
  });
  // Whoever has read what others did meanwhile, or that theirs isn't there, decides anew.
  if (last && (/no longer/.test(last) ? user.isMissing() : /^What is saved differs/.test(last))) {
    await closeMessage();
    if (!isThere(button)) await write.enter?.(page);
    last = await send(buttons);
  }
  if (last && !TRUE_ANYWAY.test(last)) throw new Error(`It was done, and the app says "${last}" in the end.`);
  return made || 1;
}

const after = (trouble: Trouble, pause?: Pause) => (opened: Opened, write: Write) => {
  opened.line.trouble = trouble;
  return tryAgain(opened, write, pause);
};

/** While its maker waits for an answer, others work on. All that anybody entered is there in the end, as they left it. */
async function playStory(opened: Opened, write: Write, { trouble, by }: Story) {
  const { data, page, line, user, lastTold } = opened;
  const { in: name, corrected = {}, other = {} } = write.record as NewRecord;
  const collection = data[name] as unknown as Collection<Row & Record<string, unknown>>;
  const before = collection.all().length;
  const made = () => structuredClone(collection.all().slice(before));
  const changes = by === 'other' ? {} : corrected;
  const texts = by === 'other' && typeof other === 'object' ? Object.entries(other) : [];
  /** The user means one more than what is there. */
  const isMissing = by !== 'corrected';
  let [first, ...others] = made();

  async function meanwhile() {
    [first, ...others] = made();
    if (!first) throw new Error(`No record was made in "${name}".`);
    collection.update(first.id, changes);
    if (by === 'other' && typeof other === 'function') await other(page);
    for (const [field, text] of texts) await page.type(field, text);
    user.isMissing = () => isMissing;
  }
  await after(trouble, { meanwhile })(opened, write);

  const left = [{ ...first, ...changes }, ...others];
  const own = made().slice(left.length);
  expect(made().slice(0, left.length)).toEqual(left);
  const { message = '', variant } = lastTold() ?? {};
  const isPraised = variant === 'success' || /success/.test(message);
  const isThere = THERE.test(message);
  // Of one that is there, the user has entered nothing else.
  if (isThere) for (const field of Object.keys(changes)) expect(line.body).not.toContain(`"${field}"`);
  else if (!isMissing) expect(isPraised).toBe(false);
  // There may be but one of it, and the user reads that.
  const isFull = by === 'in' && /already/.test(message);
  expect(own).toHaveLength(isMissing && !isFull ? left.length : 0);
  for (const [, text] of texts) expect(JSON.stringify(own)).toContain(text);
  for (const field of Object.keys(changes)) if (own[0]) expect(own[0][field]).toEqual(first?.[field]);
}

/** `by` names what the record has to say for it. */
type Story = { trouble: Trouble; by: 'corrected' | 'in' | 'other' };

/** What others do to a new record, or its maker to the form. */
const stories: Record<string, Story> = {
  'the reply is lost, and a colleague corrects the record': { trouble: 'reply lost', by: 'corrected' },
  'the request is lost, and a colleague makes one like it': { trouble: 'a colleague instead', by: 'in' },
  'the reply is lost, and something else is entered': { trouble: 'reply lost', by: 'other' },
};

/** What a user and a line do to a write. Each gives how often it should have been done. */
const conditions: Record<string, (opened: Opened, write: Write) => Promise<number>> = {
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
  'the request is lost': after('request lost'),
  'the reply is lost': after('reply lost'),
  'a web page comes in place of the reply': after('a page instead'),
  'the backend fails after it was done': after('failure after'),
  'the reply is empty': after('nothing in it'),
  'the app ends after the reply was lost': after('reply lost', { isRestarted: true }),
  'a second phone does the same, and the reply is lost': after('another phone'),
};

const ELSEWHERE = 'another phone has moved the user into their other business';

/** What was entered in one business is sent in no other. */
async function sendElsewhere(
  { data, page, line, settle, isThere, send, done }: Opened,
  { press: [button = ''] }: Write,
) {
  const marina = data.organizations.find(({ name }) => name === 'Marina Imports')?.id;
  const move = multipart({ org_id: String(marina) });
  await signedIn(page.backend, 'owner').call('POST', '/users/set_current_org/', move);
  await act(async () => void queryClient.invalidateQueries({ queryKey: ['auth'] }));
  await settle();
  const last = isThere(button) ? await send() : undefined;
  if (line.body || done()) throw new Error(`It was sent in the other business. The app said "${last}".`);
  if (last && !/^This was begun in /.test(last)) throw new Error(`The app says "${last}".`);
}

export function conditionsOf({ record, as, enter }: Write) {
  const isPlayed = ({ by }: Story) => record?.[by] && !(by === 'in' && record.isOne);
  const played = Object.entries(stories).filter(([, story]) => isPlayed(story));
  const hasOther = as === 'owner' && enter && record?.other;
  return [...Object.keys(conditions), ...played.map(([name]) => name), ...(hasOther ? [ELSEWHERE] : [])];
}

/** Plays a write under one condition, and fails where something else came of it than its user meant. */
export async function play(write: Write, condition: string) {
  const opened = await open(write);
  await write.enter?.(opened.page);
  const story = stories[condition];
  const allTold = () => opened.told.map(({ title, message }) => `${title}: ${message}`).join('\n');
  try {
    if (condition === ELSEWHERE) return await sendElsewhere(opened, write);
    if (story) await playStory(opened, write, story);
    else expect(await conditions[condition]?.(opened, write)).toBe(opened.done());
    expect(allTold()).not.toMatch(/undefined|null|NaN|\[object/);
  } catch (error) {
    throw new Error(`${(error as Error).message}\nThe app said:\n${allTold()}`, { cause: error });
  }
}
