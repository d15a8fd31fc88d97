/*
 * Draws a scrolling page of colour samples from a fixed table. Each section has a title and boxes
 * filled with one theme colour, captioned in the colour paired with it. The table holds only names
 * of colours, which are looked up in the current theme during rendering, so it serves both modes
 * and each palette. The page and its headings stay white and black whatever the theme.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { SafeAreaView } from 'react-native-safe-area-context';
import { PageHeader } from '@/design/page/page-header';
import type { ThemeColors } from './theme';
import { KELVARO_TOKENS } from './tokens';
import { useTheme } from './use-theme';

/**
 * `elevation` is an object of levels rather than one colour, so it can't fill a box.
 */
type Role = Exclude<keyof ThemeColors, 'elevation'>;
/**
 * `fill` and `on` are names, not colour values. `border` is a fixed light grey or another name
 * from the theme; without it the box has no border.
 */
type Swatch = { text: string; fill: Role; on: Role; border?: 'grey' | Role };

/**
 * Titles and captions serve as React keys: a title must be unique in the list, a caption only
 * within its section, which is why "Inverse surface color" may appear twice. The grey borders keep
 * `surface` and `background` visible where they are as white as the page. `outline` is shown as a
 * border, on a box filled with `surface`.
 */
const SECTIONS: { title: string; swatches: Swatch[] }[] = [
  {
    title: 'Primary Colors',
    swatches: [
      { text: 'Primary color', fill: 'primary', on: 'onPrimary' },
      { text: 'Primary container color', fill: 'primaryContainer', on: 'onPrimaryContainer' },
      { text: 'Primary inverse color', fill: 'inversePrimary', on: 'onPrimaryContainer' },
    ],
  },
  {
    title: 'Secondary Colors',
    swatches: [
      { text: 'Secondary color', fill: 'secondary', on: 'onSecondary' },
      { text: 'Secondary container color', fill: 'secondaryContainer', on: 'onSecondaryContainer' },
    ],
  },
  {
    title: 'Tertiary Colors',
    swatches: [
      { text: 'Tertiary color', fill: 'tertiary', on: 'onTertiary' },
      { text: 'Tertiary container color', fill: 'tertiaryContainer', on: 'onTertiaryContainer' },
    ],
  },
  {
    title: 'Surface Colors',
    swatches: [
      { text: 'Surface color', fill: 'surface', on: 'onSurface', border: 'grey' },
      { text: 'Surface variant color', fill: 'surfaceVariant', on: 'onSurfaceVariant' },
      { text: 'Inverse surface color', fill: 'inverseSurface', on: 'inverseOnSurface' },
      { text: 'Surface disabled color', fill: 'surfaceDisabled', on: 'onSurfaceDisabled' },
      { text: 'Background color', fill: 'background', on: 'onBackground', border: 'grey' },
      { text: 'Backdrop color', fill: 'backdrop', on: 'onSurface' },
    ],
  },
  {
    title: 'Error Colors',
    swatches: [
      { text: 'Error color', fill: 'error', on: 'onError' },
      { text: 'Error container color', fill: 'errorContainer', on: 'onErrorContainer' },
    ],
  },
  {
    title: 'Outline Colors',
    swatches: [
      { text: 'Outline color preview', fill: 'surface', on: 'onSurface', border: 'outline' },
      { text: 'Outline variant preview', fill: 'outlineVariant', on: 'onSurfaceVariant' },
    ],
  },
  {
    title: 'Inverse Colors',
    swatches: [
      { text: 'Inverse surface color', fill: 'inverseSurface', on: 'inverseOnSurface' },
      { text: 'Inverse primary color', fill: 'inversePrimary', on: 'onPrimaryContainer' },
    ],
  },
];

/** All colours of the theme on one page, for work on the palettes. */
export function SettingsPage() {
  // The names in the table index this object: `{ fill: 'primary', on: 'onPrimary' }` becomes a box
  // in `colors.primary` with its caption in `colors.onPrimary`.
  const { colors } = useTheme();
  return (
    <SafeAreaView style={styles.page}>
      {/* The page is white in dark mode too, but the header's text is white then, and needs the theme's background. */}
      <PageHeader title="Settings" backgroundColor={colors.background as string} />
      <ScrollView style={styles.scroll} contentContainerStyle={styles.content}>
        <Text variant="titleMedium" style={[styles.heading, styles.pageHeading]}>
          Theme Colors
        </Text>
        {SECTIONS.map(({ title, swatches }) => (
          <View key={title} style={styles.section}>
            <Text variant="titleMedium" style={[styles.heading, styles.centred]}>
              {title}
            </Text>
            {swatches.map(({ text, fill, on, border }) => (
              <View
                key={text}
                style={[
                  styles.swatch,
                  { backgroundColor: colors[fill] },
                  border && { borderWidth: 1, borderColor: border === 'grey' ? 'lightgrey' : colors[border] },
                ]}
              >
                <Text variant="bodyMedium" style={{ color: colors[on] }}>
                  {text}
                </Text>
              </View>
            ))}
          </View>
        ))}
      </ScrollView>
    </SafeAreaView>
  );
}

/**
 * Headings are black because the page is white in dark mode too, where the theme's light text
 * would hardly show. These styles are created once when the module loads, outside any component,
 * so the radius comes from the constant tokens and not from the theme hook.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: '#fff' },
  scroll: { flex: 1 },
  content: { padding: 24, gap: 24 },
  heading: { fontSize: 18, fontWeight: '600', color: '#000' },
  pageHeading: { marginBottom: 8 },
  centred: { textAlign: 'center' },
  section: { gap: 8 },
  swatch: { height: 64, borderRadius: KELVARO_TOKENS.radius.card, alignItems: 'center', justifyContent: 'center' },
});
