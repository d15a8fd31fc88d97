/*
 * Runs the app's exported Android script in an engine inside Node and plays the phone around it:
 * clock, screen, network and native modules reach the script through its globals. startPhone
 * connects these parts, runs the script, starts its main component and returns the controls for a
 * test. Touches, text and device events go in, and what the app shows is read from the screen's
 * last rendering. Timers wait until pass advances the clock, which the slower controls do after
 * their input.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { setImmediate } from 'node:timers/promises';
import vm from 'node:vm';
import { type Backend, createBackend } from '../dev-backend/backend';
import { phoneScriptDir } from '../scripts/export-app';
import { createClock } from './clock';
import { createEngine } from './engine';
import { createExpo } from './expo-side';
import { anything, moduleFinder, moduleWith, reactNativeModules } from './native-side';
import { createNetwork } from './network';
import { createScreen, type Drawn } from './screen';

/** The app's script for Android, as in a release. */
function readScript(): string {
  const file = readdirSync(phoneScriptDir, { recursive: true }).find((name) => String(name).endsWith('.js'));
  if (!file) throw new Error(`${phoneScriptDir} holds no script.`);
  return readFileSync(join(phoneScriptDir, String(file)), 'utf8');
}

/**
 * Compiled once per process and then run anew for each phone, which has its own globals.
 */
let script: vm.Script | undefined;

interface Options {
  backend?: Backend;
  /** What the phone has stored from earlier runs. */
  storage?: Record<string, string>;
  secrets?: Record<string, string>;
  /** The data of the notification that starts the app. */
  tappedNotification?: object;
}

type Name = string | RegExp;
const fits = (name: Name, text: unknown) => (typeof name === 'string' ? text === name : name.test(String(text ?? '')));

/** Messages that only occur on this simulated phone. */
const NOT_THE_APP =
  /getViewManagerConfig|requiring the '(ExpoGo|ClerkExpo|ExpoObserve)'|development keys|NativeEventEmitter/;

/**
 * Joins the raw texts below a view: a text with the parts "Total " and "5" gives "Total 5".
 */
const textOf = (view: Drawn): string =>
  view.name === 'RCTRawText' ? String(view.props.text) : view.children.map(textOf).join('');
const labelOf = ({ props }: Drawn) => props.accessibilityLabel ?? props['aria-label'];
const isText = ({ name }: Drawn) => name === 'RCTText' || name === 'RCTParagraph';

/** Starts the app on its own phone, in the demo business. */
export async function startPhone(options: Options = {}) {
  const { backend = createBackend(), storage = {}, secrets = {} } = options;
  const errors: string[] = [];
  const requests: string[] = [];
  const blobs = new Map<string, string>();
  const report = (error: unknown) => void errors.push(String((error as Error)?.stack ?? error).slice(0, 500));
  const note = (request: string) => void requests.push(request);
  // The order counts: the engine reads this clock, and the screen needs the engine's adopt.
  const clock = createClock();
  const { globals, adopt, run } = createEngine(clock.now);
  const screen = createScreen(clock, adopt, report);

  const callable: Record<string, () => Record<string, (...values: unknown[]) => void>> = {};
  // Does nothing until the script has registered its event emitter.
  const emit = (event: string, details?: unknown) => callable.RCTDeviceEventEmitter?.().emit?.(event, details);
  const network = createNetwork({ backend, emit, blobs });
  const native = { clock, screen, storage, secrets, emit, adopt, report, note, networking: network.module, blobs };
  const expo = createExpo(native, options.tappedNotification);
  const findModule = moduleFinder(reactNativeModules(native, globals), anything);

  Object.assign(globals, {
    expo,
    TextEncoder,
    // Tells React Native that the engine has promises.
    HermesInternal: {
      hasPromise: () => true,
      enablePromiseRejectionTracker: () => undefined,
      getRuntimeProperties: () => ({}),
    },
    RN$Bridgeless: true,
    RN$registerCallableModule: (name: string, get: (typeof callable)[string]) => {
      callable[name] = get;
    },
    nativeModuleProxy: new Proxy({}, { get: (_, name) => findModule(String(name)) }),
    nativeFabricUIManager: moduleWith(screen.uiManager),
    // React Native numbers its levels from 0 for trace to 3 for error, so warnings are reported as
    // well.
    nativeLoggingHook: (text: string, level: number) => {
      if (level >= 2) report(text);
    },
    nativeRuntimeScheduler: scheduler(clock),
    setTimeout: (work: (...given: unknown[]) => void, ms: number, ...given: unknown[]) =>
      clock.later(() => work(...given), ms),
    setInterval: (work: (...given: unknown[]) => void, ms: number, ...given: unknown[]) =>
      clock.later(() => work(...given), ms, ms || 1),
    clearTimeout: clock.cancel,
    clearInterval: clock.cancel,
    // A frame takes 16 ms, about 60 in a second. The time is read when the frame runs, not when it
    // is requested.
    requestAnimationFrame: (work: (now: number) => void) => clock.later(() => work(clock.passed()), 16),
    cancelAnimationFrame: clock.cancel,
  });

  script ??= new vm.Script(readScript(), { filename: 'app.js' });
  run(script);
  // Works only after the script has run, since that is what registers AppRegistry.
  callable.AppRegistry?.().runApplication?.('main', { rootTag: 1, initialProps: {} });

  /** Lets this much of the phone's time pass. While the app waits for an answer, the time stands still. */
  async function pass(ms: number) {
    const until = clock.passed() + ms;
    for (;;) {
      await setImmediate();
      // Read before the timers run. If one of them starts a request, hasRunTimer forces another
      // turn, which then sees the busy network.
      const isWaiting = network.isBusy();
      try {
        // While an answer is due, only timers that are due already run. From 5000 with 1200 to
        // pass, the clock stays at 5000 until the answer is in, then moves towards 6200.
        const hasRunTimer = clock.advance(isWaiting ? clock.passed() : until);
        if (!hasRunTimer && !isWaiting) return;
      } catch (error) {
        report(error);
      }
    }
  }

  function findField(name: Name) {
    const isNamed = (view: Drawn) =>
      view.name === 'AndroidTextInput' && (fits(name, labelOf(view)) || fits(name, view.props.placeholder));
    // Of several fitting fields the last drawn wins, and the last view of its path is the field
    // itself.
    const view = screen.find(isNamed).at(-1)?.at(-1);
    if (!view) throw new Error(`There is no field "${name}".`);
    return view;
  }

  const phone = {
    backend,
    storage,
    secrets,
    pass,
    // A text inside another one is listed twice: within the outer text and alone.
    texts: () => screen.find(isText).map((path) => textOf(path.at(-1) as Drawn)),
    /** Taps a control, found by its text or label: on its icon, or beside it. */
    tap(name: Name, isOnIcon = false) {
      const views = screen.find((view) => fits(name, labelOf(view)) || (isText(view) && fits(name, textOf(view))));
      // From each match, goes outwards to the nearest view that takes clicks. Matches without one
      // drop out, and the last drawn of the rest wins.
      let view = views.flatMap((path) => path.findLast(({ props }) => props.onClick) ?? []).at(-1);
      if (!view) throw new Error(`"${name}" can't be pressed. There is: ${phone.texts().join(' | ')}`);
      // Follows the first children down to a text or a view without children, so the touch starts
      // inside the control and must reach it from there.
      while (isOnIcon && view.children[0] && !isText(view)) view = view.children[0];
      const point = { pageX: 10, pageY: 10, locationX: 10, locationY: 10 };
      const finger = { identifier: 0, timestamp: clock.passed(), ...point };
      // "touches" holds the fingers still on the screen, so it is empty when the finger lifts.
      screen.fire(view, 'topTouchStart', { ...finger, changedTouches: [finger], touches: [finger] });
      screen.fire(view, 'topTouchEnd', { ...finger, changedTouches: [finger], touches: [] });
    },
    /** Taps several controls in turn, as slowly as a person. */
    async press(...names: Name[]) {
      for (const name of names) {
        phone.tap(name);
        await pass(1200);
      }
    },
    async type(name: Name, text: string) {
      const view = findField(name);
      screen.fire(view, 'topFocus', {});
      // Sends the complete new text: typing "3" into a field with "12" leaves "3", not "123".
      screen.fire(view, 'topChange', { text, eventCount: 1 });
      await pass(600);
    },
    valueOf: (name: Name) => findField(name).props.text,
    async open(path: string) {
      // A path begins with a slash, so the link has three slashes and an empty host.
      emit('url', { url: `kelvaro://${path}` });
      await pass(2000);
    },
    async goBack() {
      // An open window gets the key itself.
      const window = screen
        .find(({ name }) => name === 'RCTModalHostView')
        .at(-1)
        ?.at(-1);
      if (window) screen.fire(window, 'topRequestClose', {});
      else emit('hardwareBackPress');
      await pass(800);
    },
    /** What the app has asked the phone to do since the last check, such as "print". */
    requests: () => requests.splice(0),
    /** Errors since the last check. */
    errors: () => errors.splice(0).filter((error) => !NOT_THE_APP.test(error)),
  };
  // Lets the first page load before the test gets the phone.
  await pass(5000);
  return phone;
}

/** React Native's task queue. */
function scheduler(clock: ReturnType<typeof createClock>) {
  type Work = (isLate: boolean) => unknown;
  return {
    unstable_scheduleCallback(_priority: number, work: Work) {
      const task: { work: Work | null } = { work };
      const run = () => {
        // Work may return a function to continue with. It stays in the same task, so cancelling
        // the task stops the continuation, too.
        const next = task.work?.(false);
        task.work = typeof next === 'function' ? (next as Work) : null;
        if (task.work) clock.later(run);
      };
      clock.later(run);
      return task;
    },
    unstable_cancelCallback(task: { work: Work | null }) {
      // The timer still fires, but finds no work.
      task.work = null;
    },
    // React is never asked to pause, so it finishes a rendering in one go.
    unstable_shouldYield: () => false,
    unstable_requestPaint: () => undefined,
    unstable_now: clock.passed,
    unstable_getCurrentPriorityLevel: () => 3,
    unstable_ImmediatePriority: 1,
    unstable_UserBlockingPriority: 2,
    unstable_NormalPriority: 3,
    unstable_LowPriority: 4,
    unstable_IdlePriority: 5,
  };
}
