import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { capitalizeStr } from '@/core/formats/text';
import { AppButton } from '@/design/buttons/button';
import { PressableSurface } from '@/design/buttons/pressable-surface';
import { Glyph, type GlyphName } from '@/design/pictures/glyph';
import { Chip2, type Chip2Props } from '@/design/texts/chip';
import { ValueRow } from '@/design/texts/value-row';
import { KELVARO_TOKENS } from '@/design/theme/tokens';
import { useTheme } from '@/design/theme/use-theme';
import { type Metric, MetricGrid } from './metric-grid';
import { AppSurface } from './surface';

// The parts that the pages of an area have in common.

interface StatusChipProps {
  status?: string | null;
  /** The colour of each status. Unknown ones are neutral. */
  map: Partial<Record<string, Chip2Props['themeColor']>>;
}

export const StatusChip = ({ status, map }: StatusChipProps) => (
  <Chip2 size="xs" label={capitalizeStr(status ?? '')} themeColor={map[status ?? ''] || 'secondaryContainer'} />
);

interface EmptyStateProps {
  message: string;
  actionLabel?: string;
  onAction?: () => void;
}

/** Shown in an empty card: a sentence, and a button if there is something to do. */
export function EmptyState({ message, actionLabel, onAction }: EmptyStateProps) {
  const { colors } = useTheme();
  return (
    <View style={styles.empty}>
      <Text variant="bodyMedium" style={[styles.centred, { color: colors.onSurfaceVariant }]}>
        {message}
      </Text>
      {actionLabel && onAction ? <AppButton onPress={onAction}>{actionLabel}</AppButton> : null}
    </View>
  );
}

interface NavCardProps {
  title: string;
  description: string;
  icon: GlyphName;
  onPress: () => void;
  /** Replaces the chevron. */
  trailing?: ReactNode;
}

/** A row that opens a page and describes it. */
export function NavCard({ title, description, icon, onPress, trailing }: NavCardProps) {
  const { colors } = useTheme();
  return (
    <PressableSurface onPress={onPress}>
      <View style={styles.row}>
        <View style={[styles.icon, { backgroundColor: colors.primaryContainer }]}>
          <Glyph name={icon} size={20} color={colors.onPrimaryContainer} />
        </View>
        <View style={styles.fill}>
          <Text variant="titleSmall">{title}</Text>
          <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
            {description}
          </Text>
        </View>
        {trailing ?? <Glyph name="chevron-right" size={20} color={colors.onSurfaceVariant} />}
      </View>
    </PressableSurface>
  );
}

interface SurfaceCardProps {
  children: ReactNode;
  onPress?: () => void;
}

/** The card around a section or a row. */
export const SurfaceCard = ({ children, onPress }: SurfaceCardProps) =>
  onPress ? (
    <PressableSurface gap={8} onPress={onPress}>
      {children}
    </PressableSurface>
  ) : (
    <AppSurface gap={8}>{children}</AppSurface>
  );

export const MetricRow = ({ items }: { items: Metric[] }) => <MetricGrid inPairs metrics={items} />;

/** A label with its value: a text, a number, or an element such as a status. */
export const KeyValueRow = ({ label, value }: { label: string; value: ReactNode }) =>
  typeof value === 'string' || typeof value === 'number' ? (
    <ValueRow label={label} value={value} />
  ) : (
    <View style={[styles.row, styles.apart]}>
      <Text variant="bodyMedium">{label}</Text>
      {value}
    </View>
  );

const styles = StyleSheet.create({
  empty: { alignItems: 'center', gap: 8, padding: 16 },
  centred: { textAlign: 'center' },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  apart: { justifyContent: 'space-between' },
  fill: { flex: 1, minWidth: 0 },
  icon: { padding: 10, borderRadius: KELVARO_TOKENS.radius.icon },
});
