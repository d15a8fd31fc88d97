/*
 * Checks the overlap arithmetic with a table of frames, then the mounted view with a fake
 * keyboard, fake animation frames and a fake measurement. The fakes keep their callbacks in maps,
 * so the test decides when an event or a frame runs, and the size of a map shows what is still
 * pending.
 */
import { act, render, screen } from '@testing-library/react-native';
import { Dimensions, Keyboard, StyleSheet, View } from 'react-native';
import { calculateKeyboardOverlap, KeyboardAwareView } from './keyboard-aware-view';

// The row that ends off the screen has 700 points below the keyboard's top, but the keyboard's
// height caps the overlap at 300.
test.each([
  ['a view above the keyboard', { viewBottom: 500, keyboardTop: 500, keyboardHeight: 300 }, 0],
  ['a view down to the edge', { viewBottom: 800, keyboardTop: 500, keyboardHeight: 300 }, 300],
  ['a view above the tab bar', { viewBottom: 800, keyboardTop: 500, keyboardHeight: 300, offset: 48 }, 252],
  ['a view that ends off the screen', { viewBottom: 1200, keyboardTop: 500, keyboardHeight: 300 }, 300],
  ['less covered than the tab bar', { viewBottom: 540, keyboardTop: 500, keyboardHeight: 300, offset: 48 }, 0],
  ['a keyboard of no height', { viewBottom: 800, keyboardTop: 500, keyboardHeight: -20 }, 0],
  ['a frame that was not measured', { viewBottom: Number.NaN, keyboardTop: 500, keyboardHeight: 300 }, 0],
])('overlap of %s', (_name, frames, overlap) => {
  expect(calculateKeyboardOverlap(frames)).toBe(overlap);
});

test('a view ends where the keyboard begins', async () => {
  const listeners = new Map<string, (event: unknown) => void>();
  jest.spyOn(Keyboard, 'addListener').mockImplementation((name, listener) => {
    listeners.set(name, listener as (event: unknown) => void);
    return { remove: () => listeners.delete(name) } as never;
  });
  const frames = new Map<number, FrameRequestCallback>();
  jest.spyOn(globalThis, 'requestAnimationFrame').mockImplementation((callback) => {
    // The id is the new size of the map. That stays unique because the view cancels its pending
    // frame before it requests another.
    frames.set(frames.size + 1, callback);
    return frames.size;
  });
  jest.spyOn(globalThis, 'cancelAnimationFrame').mockImplementation((id) => void frames.delete(id as number));

  const { height } = Dimensions.get('screen');
  jest.spyOn(View.prototype, 'measureInWindow').mockImplementation((done) => done(0, 0, 360, height));
  const { unmount } = await render(<KeyboardAwareView style={{ opacity: 1 }} />);
  const margin = () => StyleSheet.flatten(screen.root?.props.style).marginBottom;
  // Android's keyboard height lacks the navigation bar, which the keyboard also covers.
  const covered = 348;
  // The reported height is 300, yet the keyboard's top leaves 348 points to the screen's edge. The
  // margin must follow the larger number.
  const keyboard = { screenY: height - covered, height: covered - 48 };
  const show = () => listeners.get('keyboardDidShow')?.({ endCoordinates: keyboard });

  await act(async () => {
    show();
    show();
  });
  // The second event cancelled the frame of the first.
  expect(frames.size).toBe(1);
  await act(async () => listeners.get('keyboardDidHide')?.({}));
  expect(frames.size).toBe(0);
  expect(margin()).toBe(0);

  await act(async () => show());
  // Running a frame doesn't take it out of the map, so the map is cleared by hand afterwards.
  await act(async () => frames.get(1)?.(0));
  frames.clear();
  expect(margin()).toBe(covered);

  // Leaves a frame pending, which unmounting has to cancel.
  await act(async () => show());
  await unmount();
  expect(frames.size).toBe(0);
  expect(listeners.size).toBe(0);
});
