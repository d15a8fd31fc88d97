/*
 * Checks the frame calculation as a pure function, then the rendered picture component with a
 * mocked image library. No picture is loaded: the test takes the callbacks from the mock's
 * recorded props and calls them itself, which makes a failed load repeatable.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Image } from 'expo-image';
import { PaperProvider } from 'react-native-paper';
import { buildTheme } from '@/design/theme/theme';
import { KvrImage } from './kvr-image';
import { type KvrImageFrameOptions, resolveKvrImageFrame } from './kvr-image-frame';

// Jest lifts this above the imports, so `KvrImage` gets the mock too. It renders nothing but
// records the props of each render.
jest.mock('expo-image', () => ({ Image: jest.fn(() => null) }));

const theme = buildTheme('light', 'indigo', 'teal');

/** The last props of the picture in the frame. The one in the preview reports nothing. */
const framedPicture = () =>
  jest.mocked(Image as unknown as jest.Mock).mock.calls.findLast(([props]) => props.onError)?.[0];

// Covers the defaults, a numeric and a named size, a row with its own measures, a percentage width
// and a width of 0, which must not fall back to the default of 40.
test.each<[KvrImageFrameOptions, object]>([
  [{}, { width: 40, height: 40, borderRadius: 12, contentFit: 'cover', mediaSize: 'small' }],
  [
    { purpose: 'avatar', size: 96 },
    { width: 96, height: 96, borderRadius: 48 },
  ],
  [
    { purpose: 'thumbnail', size: 'lg', roundness: 'sm' },
    { width: 56, height: 56, borderRadius: 8 },
  ],
  [
    { purpose: 'product', size: 'xl' },
    { width: '100%', height: 120, borderRadius: 12, contentFit: 'contain' },
  ],
  [
    { purpose: 'avatar', width: '100%', height: 60 },
    { width: '100%', height: 60, borderRadius: 30 },
  ],
  [
    { width: 0, height: 10, roundness: 'full' },
    { width: 0, height: 10, borderRadius: 0 },
  ],
])('frames a picture by %o', (options, frame) => {
  // Compares only the fields that a row lists, so a row can leave out what it does not test.
  expect(resolveKvrImageFrame(options)).toMatchObject(frame);
});

test('a failed picture shows a letter until its source changes', async () => {
  // Builds a new source object on each call, as callers do, so the test shows that the address is
  // compared and not the object.
  const picture = (uri: string) => (
    <PaperProvider theme={theme}>
      <KvrImage source={{ uri }} fallbackLabel=" amaka" />
    </PaperProvider>
  );
  await render(picture('https://acme.example/a.png'));
  await fireEvent(screen.getByRole('img'), 'press');
  expect(screen.getByLabelText('Close image preview')).toBeTruthy();

  // A browser also reports the end of the load after a failure.
  const { onError, onLoadEnd } = framedPicture();
  // The end of the load comes after the error and must not clear the failure.
  await act(() => {
    onError();
    onLoadEnd();
  });
  expect(screen.getByText('A')).toBeTruthy();
  // The open preview goes away with the failure, since there is no picture left to enlarge.
  expect(screen.queryByLabelText('Close image preview')).toBeNull();

  // The same address in a new object keeps the failure; the other address below starts afresh.
  await screen.rerender(picture('https://acme.example/a.png'));
  expect(screen.getByText('A')).toBeTruthy();
  await screen.rerender(picture('https://acme.example/b.png'));
  expect(screen.queryByText('A')).toBeNull();
});

// This emoji takes two UTF-16 units, so taking the first unit with `label[0]` would show half a
// character.
test('the letter of a name can be an emoji', async () => {
  await render(
    <PaperProvider theme={theme}>
      <KvrImage fallbackLabel="🎉 Party Shop" />
    </PaperProvider>,
  );
  expect(screen.getByText('🎉')).toBeTruthy();
});
