import { type RefObject, useEffect, useEffectEvent } from 'react';
import { Platform, type View } from 'react-native';

const FOCUSABLE = 'a[href], button, input, select, textarea, [tabindex]:not([tabindex="-1"])';

/**
 * For keyboards in a browser: Tab stays inside the view, and Escape closes it. Afterwards the focus returns to where it
 * was. Phones do this by themselves.
 */
export function useFocusTrap(view: RefObject<View | null>, onEscape?: () => void) {
  const leave = useEffectEvent(() => onEscape?.());

  useEffect(() => {
    const frame = view.current as unknown as HTMLElement | null;
    if (Platform.OS !== 'web' || !frame) return;

    const before = document.activeElement;
    let inside = before instanceof HTMLElement && frame.contains(before) ? before : frame;
    inside.focus({ preventScroll: true });

    // A window that has just closed returns the focus to the page. A window that opens above this one may keep it.
    const onFocus = ({ target }: FocusEvent) => {
      if (!(target instanceof HTMLElement)) return;
      const window = target.closest('[aria-modal="true"]');
      if (frame.contains(target)) inside = target;
      else if (!window || window.contains(frame)) inside.focus({ preventScroll: true });
    };

    // A sheet beneath would react to the release of the key, and close, too.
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
