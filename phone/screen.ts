import type { Clock } from './clock';

/** A view that the app has rendered. */
export interface Drawn {
  tag: number;
  /** The native view: "RCTView", "RCTText", "AndroidTextInput". */
  name: string;
  props: Record<string, unknown>;
  children: Drawn[];
  /** The app's instance of the view, which gets its events. */
  handle: unknown;
  /** The animation library recognizes native views by this. */
  REANIMATED_MAGIC_KEY: true;
}

type Frame = { x: number; y: number; width: number; height: number };
type Props = Drawn['props'];

export const WINDOW = { width: 360, height: 740 };
const INSETS = { top: 24, left: 0, right: 0, bottom: 16 };
const FULL: Frame = { x: 0, y: 0, ...WINDOW };
const TEXTS = ['RCTText', 'RCTParagraph', 'AndroidTextInput'];
const LINE = 20;
/** Large enough for lists to compute their rows. */
const FILLED = 600;

const points = (...values: unknown[]) => values.find((value): value is number => typeof value === 'number') ?? 0;

function takesEveryTap({ props, children }: Drawn): boolean {
  const fills = [props.top, props.right, props.bottom, props.left].every((edge) => edge === 0);
  if (props.position !== 'absolute' || !fills || props.pointerEvents === 'none') return false;
  return children.length ? children.some(takesEveryTap) : props.pointerEvents !== 'box-none';
}

/** Replaces the phone's screen: it stores the last rendering with a rough layout, and takes taps and text. */
export function createScreen(clock: Clock, adopt: (details: object) => object, report: (error: unknown) => void) {
  const frames = new Map<number, Frame>();
  const told = new Map<number, string>();
  let root: Drawn[] = [];
  let count = 0;
  let dispatch: (handle: unknown, event: string, details: object) => void = () => undefined;

  const fire = (view: Drawn, event: string, details: object) => {
    try {
      dispatch(view.handle, event, adopt({ target: view.tag, ...details }));
    } catch (error) {
      report(error);
    }
  };

  function place(view: Drawn, room: number): number {
    const { props, name, children } = view;
    if (props.display === 'none') {
      for (const child of children) place(child, 0);
      frames.set(view.tag, { x: 0, y: 0, width: 0, height: 0 });
      return 0;
    }
    const width = points(props.width, room);
    let height = heightOf(view, width);
    const isCover = props.position === 'absolute' && props.top === 0 && props.bottom === 0;
    if (name.endsWith('ScrollView') || props.flex === 1 || props.flexGrow === 1 || isCover) {
      if (height > WINDOW.height) height = FILLED;
      if (name === 'RCTScrollView' || props.flex === 1) height = Math.max(height, FILLED);
    }
    frames.set(view.tag, { x: 0, y: 0, width, height });
    return height;
  }

  function heightOf({ name, props, children }: Drawn, width: number): number {
    const isRow = props.flexDirection === 'row';
    const heights = children.map((child) => {
      const height = place(child, isRow ? width / children.length : width);
      return child.props.position === 'absolute' ? 0 : height;
    });
    const content = isRow ? Math.max(0, ...heights) : heights.reduce((sum, height) => sum + height, 0);
    const padding =
      points(props.paddingTop, props.paddingVertical, props.padding) +
      points(props.paddingBottom, props.paddingVertical, props.padding);
    return points(props.height, Math.max(points(props.minHeight), (TEXTS.includes(name) ? LINE : content) + padding));
  }

  function tellLayout(view: Drawn): void {
    const frame = frames.get(view.tag) ?? FULL;
    const news = Object.values(frame).join();
    if (view.props.onLayout === true && told.get(view.tag) !== news) {
      told.set(view.tag, news);
      clock.later(() => fire(view, 'topLayout', { layout: frame }), 1);
    }
    if (view.name === 'RNCSafeAreaProvider' && !told.has(view.tag)) {
      told.set(view.tag, news);
      clock.later(() => fire(view, 'topInsetsChange', { insets: INSETS, frame: FULL }), 16);
    }
    for (const child of view.children) tellLayout(child);
  }

  const frameOf = (view: Drawn | null) => (view && frames.get(view.tag)) || FULL;
  type Measured = (...numbers: number[]) => void;
  const measuring = {
    measure(view: Drawn, done: Measured) {
      const { width, height } = frameOf(view);
      done(0, 0, width, height, 0, 0);
    },
    measureInWindow(view: Drawn, done: Measured) {
      const { width, height } = frameOf(view);
      done(0, 0, width, height);
    },
    measureLayout(view: Drawn, _above: Drawn, ...done: Measured[]) {
      const { width, height } = frameOf(view);
      // One of the two measuring functions gets a callback for errors first.
      done.at(-1)?.(0, 0, width, height);
    },
    getBoundingClientRect: (view: Drawn) => Object.values(frameOf(view)),
    setNativeProps: () => undefined,
  };

  /** Whether a transparent view above it takes the tap. */
  const isCovered = (path: Drawn[]) =>
    path.some((view, index) => {
      const beside = path[index - 1]?.children ?? [];
      return beside.slice(beside.indexOf(view) + 1).some(takesEveryTap);
    });

  const uiManager = {
    ...measuring,
    createNode(tag: number, name: string, _root: number, props: Props | null, handle: unknown): Drawn {
      count += 1;
      return { tag, name, props: props ?? {}, handle, children: [], REANIMATED_MAGIC_KEY: true };
    },
    cloneNode: (view: Drawn) => ({ ...view, children: [...view.children] }),
    cloneNodeWithNewChildren: (view: Drawn, children: Drawn[] = []) => ({ ...view, children: [...children] }),
    cloneNodeWithNewProps: (view: Drawn, props: Props) => ({
      ...view,
      props: { ...view.props, ...props },
      children: [...view.children],
    }),
    cloneNodeWithNewChildrenAndProps(view: Drawn, ...given: (Props | Drawn[])[]) {
      const children = given.find((value): value is Drawn[] => Array.isArray(value)) ?? [];
      const props = given.find((value): value is Props => !Array.isArray(value));
      return { ...view, props: { ...view.props, ...props }, children: [...children] };
    },
    createChildSet: () => [],
    appendChild(view: Drawn, child: Drawn) {
      view.children.push(child);
      return view;
    },
    appendChildToSet: (set: Drawn[], child: Drawn) => void set.push(child),
    completeRoot(_root: number, set: Drawn[]) {
      root = set;
      for (const view of root) place(view, WINDOW.width);
      for (const view of root) tellLayout(view);
    },
    registerEventHandler(handler: typeof dispatch) {
      dispatch = handler;
    },
    findShadowNodeByTag_DEPRECATED: () => null,
    getRelativeLayoutMetrics: () => ({ left: 0, top: 0, ...WINDOW }),
    compareDocumentPosition: () => 0,
    unstable_DefaultEventPriority: 32,
    unstable_DiscreteEventPriority: 2,
    unstable_ContinuousEventPriority: 8,
    unstable_IdleEventPriority: 268_435_456,
    unstable_getCurrentEventPriority: () => 32,
    ...Object.fromEntries(
      [
        'configureNextLayoutAnimation',
        'sendAccessibilityEvent',
        'dispatchCommand',
        'findNodeAtPoint',
        'setIsJSResponder',
      ].map((name) => [name, () => undefined]),
    ),
  };

  return {
    uiManager,
    measuring,
    isCovered,
    fire,
    /** The number of views created so far. */
    count: () => count,
    /** The visible views, each with its parents from the outside in. */
    find(fits: (view: Drawn) => boolean): Drawn[][] {
      const found: Drawn[][] = [];
      const look = (views: Drawn[], around: Drawn[]) => {
        for (const view of views) {
          if (view.props.display === 'none') continue;
          const path = [...around, view];
          if (fits(view)) found.push(path);
          look(view.children, path);
        }
      };
      look(root, []);
      return found;
    },
  };
}

export type Screen = ReturnType<typeof createScreen>;
