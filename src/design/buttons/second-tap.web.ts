import { createStrayTapCheck } from './double-tap';

const isStray = createStrayTapCheck();

const CONTROLS = 'a,button,input,textarea,[role],[tabindex]';

/** In a browser, windows are outside the app's view, and buttons listen to clicks. */
if (typeof window !== 'undefined') {
  window.addEventListener(
    'click',
    (event) => {
      const { detail, timeStamp, clientX, clientY, target } = event;
      const control = target instanceof Element ? (target.closest(CONTROLS) ?? target) : target;
      // A key also causes a click, without a position.
      if (detail && isStray({ atMs: timeStamp, x: clientX, y: clientY, control })) {
        event.preventDefault();
        event.stopImmediatePropagation();
      }
    },
    true,
  );
}

export const ignoresSecondTap = {};
