import { type RefObject, useEffect, useEffectEvent } from 'react';
import { Platform, type View } from 'react-native';

const FOCUSABLE = 'a[href], button, input, select, textarea, [tabindex]:not([tabindex="-1"])';

/**
 * Keyboard use in a browser: while the view is there, Tab stays inside it and Escape asks to leave. Afterwards the
 * focus is back where it came from. Phones do this by themselves.
 */
export function useFocusInside(view: RefObject<View | null>, onEscape?: () => void) {
  const leave = useEffectEvent(() => onEscape?.());

  useEffect(() => {
    const frame = view.current as unknown as HTMLElement | null;
    if (Platform.OS !== 'web' || !frame) return;

    const before = document.activeElement;
    let inside = before instanceof HTMLElement && frame.contains(before) ? before : frame;
    inside.focus({ preventScroll: true });

    // A window that closed just before hands the focus back to the page beneath. One that opens above may keep it.
    const onFocus = ({ target }: FocusEvent) => {
      if (!(target instanceof HTMLElement)) return;
      const window = target.closest('[aria-modal="true"]');
      if (frame.contains(target)) inside = target;
      else if (!window || window.contains(frame)) inside.focus({ preventScroll: true });
    };

    // A sheet beneath would hear the same key as it is let go, and close as well.
    const onKeyUp = (event: KeyboardEvent) => {
      if (event.key !== 'Escape') return;
      event.stopPropagation();
      leave();
    };

    const onKeyDown = (event: KeyboardEvent) => {
      if (event.key !== 'Tab') return;
      const stops = [...frame.querySelectorAll<HTMLElement>(FOCUSABLE)].filter(
        (stop) => !stop.matches(':disabled, [aria-disabled="true"]'),
      );
      const edge = event.shiftKey ? stops[0] : stops.at(-1);
      if (document.activeElement !== edge && document.activeElement !== frame) return;
      event.preventDefault();
      (event.shiftKey ? stops.at(-1) : stops[0])?.focus();
    };

    document.addEventListener('focusin', onFocus);
    frame.addEventListener('keydown', onKeyDown);
    frame.addEventListener('keyup', onKeyUp);
    return () => {
      document.removeEventListener('focusin', onFocus);
      frame.removeEventListener('keydown', onKeyDown);
      frame.removeEventListener('keyup', onKeyUp);
      // A window that has opened since keeps the focus.
      const now = document.activeElement;
      const isFree = !now || now === document.body || frame.contains(now);
      if (isFree && before instanceof HTMLElement) before.focus({ preventScroll: true });
    };
  }, [view]);
}
