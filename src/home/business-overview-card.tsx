import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { Touchable } from '@/design/buttons/touchable';
import { Glyph, type GlyphName } from '@/design/pictures/glyph';
import { AppSectionHeader } from '@/design/texts/section-header';
import { getSemanticToneColors } from '@/design/theme/tones';
import { useTheme } from '@/design/theme/use-theme';

export interface OverviewItem {
  key: string;
  label: string;
  value: number | string;
  /** The value is still loading, and `value` is a placeholder. */
  isLoading?: boolean;
  secondaryValue?: number | string;
  secondaryLabel?: string;
  icon?: GlyphName;
  color?: 'primary' | 'tertiary' | 'info' | 'success' | 'warning' | 'error';
  trend?: { value: string; direction: string; label?: string };
  /** Opens the list behind the figure. */
  onPress?: () => void;
}

interface BusinessOverviewCardProps {
  title?: string;
  subtitle?: string;
  items: OverviewItem[];
  columns?: number;
  /** Loads the figures again after a failure. */
  onRetry?: () => void;
}

/** A grid of figures. */
export function BusinessOverviewCard(props: BusinessOverviewCardProps) {
  const { title = 'Business Overview', subtitle, items, columns = 2, onRetry } = props;
  return (
    <View style={styles.card}>
      <AppSectionHeader
        title={title}
        subtitle={subtitle}
        actionLabel="Try again"
        onAction={onRetry}
        style={styles.heading}
        titleStyle={styles.capitals}
      />
      <View style={styles.grid}>
        {items.map((item) => (
          <OverviewTile key={item.key} item={item} width={columns === 3 ? '31.5%' : '48.5%'} />
        ))}
      </View>
    </View>
  );
}

function OverviewTile({ item, width }: { item: OverviewItem; width: '31.5%' | '48.5%' }) {
  const { colors } = useTheme();
  const { label, value, isLoading, secondaryValue, secondaryLabel, icon, trend, onPress } = item;
  const tone = getSemanticToneColors(colors, item.color ?? 'primary');
  const muted = { color: colors.onSurfaceVariant };
  const figure = [styles.figure, { color: colors.onSurface }, isLoading && styles.loading];
  const frame = {
    'aria-busy': isLoading,
    style: [styles.tile, { width, backgroundColor: tone.surface, borderColor: colors.outlineVariant }],
  };
  const content = (
    <>
      <View style={styles.top}>
        {icon ? (
          <View style={[styles.iconBox, { backgroundColor: tone.container }]}>
            <Glyph name={icon} size={20} color={tone.color} />
          </View>
        ) : null}
        <Text variant="bodySmall" numberOfLines={2} style={[styles.label, muted]}>
          {label}
        </Text>
      </View>
      <View style={styles.values}>
        <Text variant="titleLarge" maxFontSizeMultiplier={1.1} style={figure}>
          {value}
        </Text>
        {secondaryLabel ? (
          <View style={styles.secondary}>
            {secondaryValue !== undefined ? (
              <>
                <View style={[styles.divider, { backgroundColor: colors.outlineVariant }]} />
                <Text variant="titleLarge" maxFontSizeMultiplier={1.1} style={figure}>
                  {secondaryValue}
                </Text>
              </>
            ) : null}
            <Text variant="bodySmall" style={[styles.shrinking, muted]}>
              {secondaryLabel}
            </Text>
          </View>
        ) : null}
      </View>
      {trend ? <Trend {...trend} /> : null}
    </>
  );
  if (!onPress) return <View {...frame}>{content}</View>;
  return (
    <Touchable {...frame} onPress={onPress}>
      {content}
    </Touchable>
  );
}

function Trend({ value, direction, label }: NonNullable<OverviewItem['trend']>) {
  const { colors } = useTheme();
  const icon = direction === 'up' || direction === 'down' ? (`arrow-${direction}` as const) : 'minus';
  const color = { up: colors.primary, down: colors.error }[direction] ?? colors.onSurfaceVariant;
  return (
    <View style={styles.trend}>
      <View style={[styles.pill, { backgroundColor: colors.surfaceVariant }]}>
        <Glyph name={icon} size={13} color={color} />
        <Text variant="labelSmall" maxFontSizeMultiplier={1.1} style={[styles.verdict, { color }]}>
          {value}
        </Text>
      </View>
      {label ? (
        <Text variant="labelSmall" numberOfLines={1} style={[styles.shrinking, { color: colors.onSurfaceVariant }]}>
          {label}
        </Text>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: 8 },
  // As high as its button, so that nothing moves when the button appears.
  heading: { minHeight: 44 },
  capitals: { textTransform: 'uppercase', letterSpacing: 0.6 },
  grid: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', rowGap: 12 },
  tile: { minHeight: 130, padding: 12, borderRadius: 16, borderWidth: StyleSheet.hairlineWidth, overflow: 'hidden' },
  top: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  iconBox: { width: 34, height: 34, borderRadius: 8, alignItems: 'center', justifyContent: 'center' },
  label: { flex: 1, fontWeight: '500' },
  // Two long figures wrap onto two lines, because a cut figure would look like a smaller one.
  values: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'baseline',
    justifyContent: 'space-between',
    columnGap: 14,
    marginTop: 12,
    overflow: 'hidden',
  },
  figure: { fontWeight: '800', fontVariant: ['tabular-nums'] },
  loading: { opacity: 0.35 },
  // Lies in the gap between two figures. If the second one wraps, the line is outside the row and hidden.
  divider: { position: 'absolute', left: -7, bottom: 7, width: 1, height: 12 },
  secondary: { flexDirection: 'row', alignItems: 'baseline', gap: 4, flexShrink: 1 },
  shrinking: { flexShrink: 1 },
  trend: { flexDirection: 'row', alignItems: 'center', gap: 6, marginTop: 10 },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    flexShrink: 1,
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderRadius: 999,
  },
  verdict: { flexShrink: 1, fontWeight: '700', letterSpacing: 0 },
});
