/*
 * Compares built themes with exact colours, so that a changed palette or merge order shows up.
 * Further tests cover the receipt theme and the replacements for missing tone colours.
 */
import { buildReceiptTheme, buildTheme } from './theme';
import { getSemanticToneColors } from './tones';

// The first two rows share `secondary` although their primary palettes differ, since it depends on
// the second palette alone. `tertiary` follows the first.
test.each([
  ['light', 'indigo', 'teal', { primary: '#5A5892', secondary: '#4A635F', tertiary: '#7A5368', onSurface: '#111827' }],
  [
    'light',
    'teal',
    'teal',
    { primary: '#006A61', secondary: '#4A635F', tertiarySurface: '#FFF1F5', surface: '#FFFFFF' },
  ],
  ['dark', 'amber', 'violet', { primary: '#FFB77D', secondary: '#CDC2DB', tertiary: '#C5CB96', error: '#F87171' }],
  ['dark', 'violet', 'slate', { secondary: '#BBC7DB', inversePrimary: '#67548E', onSurfaceVariant: '#A1A1AA' }],
] as const)(
  '%s theme of %s and %s takes accents from the palettes and the rest from the app',
  (mode, primary, secondary, expected) => {
    const theme = buildTheme(mode, primary, secondary);
    expect(theme.dark).toBe(mode === 'dark');
    expect(theme.colors).toMatchObject(expected);
    expect(theme.colors.elevation.level1).toBe(theme.colors.surfaceVariant);
  },
);

test('a receipt is light, with the brand colour as a value that QR codes accept', () => {
  const plain = buildTheme('light', 'indigo', 'teal');
  // An empty brand colour counts as none.
  expect(buildReceiptTheme('')).toEqual(plain);
  for (const [brand, color] of [
    ['#4b0082', '#4b0082'],
    ['Indigo', '#4B0082'],
  ] as const) {
    // The whole theme is compared, so a change beyond these two accents fails. A hex value keeps
    // its letter case; a name is looked up.
    expect(buildReceiptTheme(brand)).toEqual({
      ...plain,
      colors: { ...plain.colors, primary: color, tertiary: color },
    });
  }
});

test('a missing colour of a tone is replaced by a similar one', () => {
  const { colors } = buildTheme('light', 'indigo', 'teal');
  expect(getSemanticToneColors(colors, 'secondary').surface).toBe(colors.surface);
  expect(getSemanticToneColors(colors, 'neutral').color).toBe(colors.onSurfaceVariant);
  // The empty `success` counts as missing and gives way to `primary`; the colours absent from this
  // small table get fixed values.
  expect(getSemanticToneColors({ success: '', primary: '#123456' }, 'success')).toEqual({
    color: '#123456',
    onColor: '#FFFFFF',
    container: '#E2DFFF',
    onContainer: '#111827',
    surface: '#FFFFFF',
  });
});
