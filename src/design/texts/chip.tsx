/*
 * Draws small labelled boxes in three forms: a chip that can be pressed, a plain coloured word,
 * and a badge that picks its colour from a status. The first looks up a fixed pair of theme
 * colours by variant, while the second takes a theme key and derives the text colour from its
 * name. The badge turns a status into a tone and a readable label, then passes both to the plain
 * word. Sizes come from tables with the same four keys, so a new size needs an entry in each of
 * them.
 */
import { type ReactNode, use } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { capitalize } from '@/core/formats/text';
import { formatStatusLabel } from '@/core/formats/value-formats';
import { InputEnabled } from '@/design/buttons/input-enabled';
import { Glyph } from '@/design/pictures/glyph';
import type { ThemeColors } from '@/design/theme/theme';
import type { SemanticTone } from '@/design/theme/tokens';
import { useTheme } from '@/design/theme/use-theme';
import { toneForStatus } from './status-tones';

type ChipSize = 'xs' | 'sm' | 'md' | 'lg';

/**
 * `check` is the size of the tick in a selected chip. `minHeight` also decides how far touches
 * reach beyond a pressable chip: with a `minTouch` of 44, a height of 28 gives (44 - 28) / 2 = 8
 * above and below, while 20 gives 12, which is cut to 8.
 */
const CHIP_SIZES = {
  xs: { box: { paddingHorizontal: 6, paddingVertical: 2, minHeight: 14, gap: 2, borderRadius: 4 }, check: 10 },
  sm: { box: { paddingHorizontal: 8, paddingVertical: 2, minHeight: 28, gap: 2, borderRadius: 6 }, check: 12 },
  md: { box: { paddingHorizontal: 8, paddingVertical: 4, minHeight: 20, gap: 4, borderRadius: 8 }, check: 14 },
  lg: { box: { paddingHorizontal: 12, paddingVertical: 6, minHeight: 28, gap: 6, borderRadius: 8 }, check: 16 },
} as const;

const TEXTS = { xs: 'labelSmall', sm: 'labelSmall', md: 'labelMedium', lg: 'labelLarge' } as const;

/**
 * Pairs of theme colour names: first the fill, then the text that is readable on it. The keys are
 * also the allowed values of `variant`, so an entry added here widens the prop's type.
 */
const CHIP_COLORS = {
  primary: ['primary', 'onPrimary'],
  secondary: ['secondary', 'onSecondary'],
  tertiary: ['tertiary', 'onTertiary'],
  error: ['error', 'onError'],
  warning: ['warning', 'onWarning'],
  success: ['success', 'onSuccess'],
  info: ['info', 'onInfo'],
  default: ['surfaceVariant', 'onSurfaceVariant'],
} as const;

type ChipProps = {
  size?: ChipSize;
  mode?: 'outlined' | 'flat';
  variant?: keyof typeof CHIP_COLORS;
  selected?: boolean;
  selectedColor?: string;
  onPress?: () => void;
  children?: ReactNode;
};

/** A filter or an option that can be pressed. Without `onPress` it is a tag. A status has a `StatusChip`. */
export function Chip({
  size = 'md',
  mode = 'outlined',
  variant = 'default',
  selected = false,
  selectedColor,
  onPress,
  children,
}: ChipProps) {
  // Read before the early return for tags, but used just by the pressable form. A tag looks the
  // same whether input is enabled or not.
  const isInputEnabled = use(InputEnabled);
  const { colors, kelvaro } = useTheme();
  const { box, check } = CHIP_SIZES[size];
  const [fillRole, onRole] = CHIP_COLORS[variant];
  const fill = colors[fillRole];
  // Selecting a chip fills it even in the `outlined` mode, so the border and the fill are
  // alternatives.
  const outlined = mode === 'outlined' && !selected;
  // Outlined text stands on the page, so it takes the variant's own colour: `error` gives red
  // words in a red border if the theme's error is red. The default variant is the exception, as
  // its fill is a background shade, and it uses `onSurfaceVariant` instead.
  const content = outlined && variant !== 'default' ? fill : colors[onRole];
  // `selectedColor` changes the background but not the text, which stays in the variant's `on`
  // colour. Choose one on which that text can be read.
  const background = selected ? selectedColor || fill : fill;
  const border = { borderWidth: 1, borderColor: variant === 'default' ? colors.outline : fill };
  const style = [styles.row, box, outlined ? border : { backgroundColor: background }];

  const face = (
    <>
      {selected && <Glyph name="check" size={check} color={content} />}
      <Text variant={TEXTS[size]} style={[styles.text, { color: content }]}>
        {children}
      </Text>
    </>
  );
  // A tag is a plain view, without a button role or a pressed state for screen readers.
  if (!onPress) return <View style={style}>{face}</View>;
  // Half of the space between two rows of chips, so that the touch areas don't overlap.
  const margin = Math.min(8, (kelvaro.a11y.minTouch - box.minHeight) / 2);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityState={{ selected, disabled: !isInputEnabled }}
      aria-pressed={selected}
      disabled={!isInputEnabled}
      hitSlop={{ top: margin, bottom: margin }}
      onPress={() => onPress()}
      style={style}
    >
      {face}
    </Pressable>
  );
}

/**
 * Heights are fixed here, unlike in `CHIP_SIZES`. `text` is used twice, as the font size and as
 * the size of the tick, and the line height is 4 more: `md` has 14 and 18 in a box of 26.
 */
const LABEL_SIZES = {
  xs: { box: { height: 16, paddingHorizontal: 6, gap: 4, borderRadius: 6 }, text: 10 },
  sm: { box: { height: 22, paddingHorizontal: 8, gap: 4, borderRadius: 8 }, text: 12 },
  md: { box: { height: 26, paddingHorizontal: 12, gap: 6, borderRadius: 8 }, text: 14 },
  lg: { box: { height: 30, paddingHorizontal: 12, gap: 7, borderRadius: 8 }, text: 16 },
} as const;

/**
 * `elevation` is left out because the other keys are used as single colours, which can be drawn
 * directly.
 */
type ColorKey = Exclude<keyof ThemeColors, 'elevation'>;

export type Chip2Props = {
  label?: string;
  size?: ChipSize;
  variant?: 'contained' | 'tonal' | 'outlined';
  themeColor?: ColorKey;
  selected?: boolean;
  selectedThemeColor?: ColorKey;
};

/** A word in a coloured box, such as "Verified". It can't be pressed. A status has a `StatusChip`. */
export function Chip2({
  label,
  size = 'md',
  variant = 'contained',
  themeColor = 'surfaceVariant',
  selected = false,
  selectedThemeColor = 'primary',
}: Chip2Props) {
  const { colors } = useTheme();
  const { box, text } = LABEL_SIZES[size];
  const key = selected ? selectedThemeColor : themeColor;
  const plain = key === 'surfaceVariant';
  // Builds the partner's name: `success` becomes `onSuccess`. The cast hides from the type checker
  // that some keys have no partner, such as one that starts with `on` itself. The lookup then
  // gives `undefined`, and the text below keeps its default colour.
  const onKey = `on${capitalize(key)}` as ColorKey;
  // A contained box needs the partner colour on its fill. Tonal and outlined boxes show the key's
  // own colour as text, except for `surfaceVariant`, which is a background shade and would hardly
  // be seen.
  const content = plain || variant === 'contained' ? colors[onKey] : colors[key];
  // The tonal fill appends two hex digits of opacity: `20` is 32 of 255, about 13%, and `80` is
  // 128 of 255, about half. This needs colours written as `#rrggbb`; a form such as `rgb(...)`
  // would become invalid. The `&&` keeps a missing colour from turning into the text
  // "undefined20".
  const frame = {
    contained: { backgroundColor: colors[key] },
    tonal: { backgroundColor: colors[key] && `${colors[key]}${plain ? '80' : '20'}` },
    outlined: { borderWidth: 1, borderColor: colors.outlineVariant },
  }[variant];

  return (
    <View style={[styles.row, box, frame]}>
      {selected && <Glyph name="check" size={text} color={content} />}
      <Text
        variant={TEXTS[size]}
        numberOfLines={1}
        // The box has a fixed height, so the text can only grow as far as it fits.
        maxFontSizeMultiplier={1.4}
        style={[{ fontSize: text, lineHeight: text + 4 }, content ? { color: content } : null]}
      >
        {label}
      </Text>
    </View>
  );
}

export type StatusBadgeProps = { status?: string | null; label?: string; tone?: SemanticTone; size?: ChipSize };

/** Like `StatusChip`, for a status without a colour table: green for "paid", red for "failed". Or pass its `tone`. */
export function StatusBadge({ status, label, tone, size = 'sm' }: StatusBadgeProps) {
  // A `tone` that is passed wins over the one found for the status. `neutral` is no theme colour,
  // so it is mapped to `surfaceVariant` below; the other tones are used as theme keys directly.
  const ownTone = tone ?? toneForStatus(status);
  // `||` rather than `??`, so an empty label or an empty formatted status also moves on to the
  // next choice, and the badge is not left blank.
  const text = label || formatStatusLabel(status) || 'Unknown';
  return (
    <View accessible accessibilityRole="text" accessibilityLabel={text} style={styles.badge}>
      <Chip2 variant="tonal" size={size} label={text} themeColor={ownTone === 'neutral' ? 'surfaceVariant' : ownTone} />
    </View>
  );
}

const styles = StyleSheet.create({
  // A long name breaks instead of making the page wider.
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', maxWidth: '100%' },
  text: { flexShrink: 1 },
  // As wide as its text, also in a column.
  badge: { flexDirection: 'row' },
});
