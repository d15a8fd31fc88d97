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

type Props = Drawn['props'];

export const WINDOW = { width: 360, height: 740 };

const SAFE_AREA = { insets: { top: 24, left: 0, right: 0, bottom: 16 }, frame: { x: 0, y: 0, ...WINDOW } };

/** Rough sizes, with which lists draw some of their rows. */
const frameOf = ({ name, props }: Drawn) => {
  const isLarge = name.endsWith('ScrollView') || props.flex === 1;
  return { x: 0, y: 0, width: WINDOW.width, height: isLarge ? 600 : 60 };
};

type Measured = (...numbers: number[]) => void;

export const measuring = {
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
};

/** Replaces the phone's screen: it stores the last rendering, and takes taps and text. */
export function createScreen(clock: Clock, adopt: (details: object) => object, report: (error: unknown) => void) {
  const measured = new Set<number>();
  let root: Drawn[] = [];
  let dispatch: (handle: unknown, event: string, details: object) => void = () => undefined;

  const fire = (view: Drawn, event: string, details: object) => {
    try {
      dispatch(view.handle, event, adopt({ target: view.tag, ...details }));
    } catch (error) {
      report(error);
    }
  };

  /** Tells the app about sizes, once for each view. */
  function tellSizes(view: Drawn): void {
    if (!measured.has(view.tag)) {
      measured.add(view.tag);
      if (view.props.onLayout === true) clock.later(() => fire(view, 'topLayout', { layout: frameOf(view) }), 1);
      if (view.name === 'RNCSafeAreaProvider') clock.later(() => fire(view, 'topInsetsChange', SAFE_AREA), 1);
    }
    for (const child of view.children) tellSizes(child);
  }

  const uiManager = {
    createNode: (tag: number, name: string, _root: number, props: Props | null, handle: unknown): Drawn => ({
      tag,
      name,
      props: props ?? {},
      handle,
      children: [],
      REANIMATED_MAGIC_KEY: true,
    }),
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
      for (const view of root) tellSizes(view);
    },
    registerEventHandler(handler: typeof dispatch) {
      dispatch = handler;
    },
    unstable_DefaultEventPriority: 32,
    unstable_DiscreteEventPriority: 2,
    unstable_ContinuousEventPriority: 8,
    unstable_IdleEventPriority: 268_435_456,
    unstable_getCurrentEventPriority: () => 32,
  };

  return {
    uiManager,
    fire,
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
