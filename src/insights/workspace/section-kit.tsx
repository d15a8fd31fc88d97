import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useAppSettings } from '@/core/display-settings';
import { counted } from '@/core/formats/text';
import { AppButton } from '@/design/button';
import { MetricGrid } from '@/design/metric-grid';
import { AppSectionHeader } from '@/design/section-header';
import { AppSurface } from '@/design/surface';
import { useTheme } from '@/design/theme/use-theme';
import { formatDateTime } from '@/design/value-formats';
import { ValueRow, type ValueRowProps } from '@/design/value-row';
import { toNumber } from '../sales-ranges';

export type Figure = number | string | null | undefined;

/** Writes money. A figure that was not sent stays away. */
export function useMoney() {
  const { formatPrice } = useAppSettings();
  return (amount: Figure) => (amount === undefined ? undefined : formatPrice(toNumber(amount)));
}

export const percent = (share: Figure) => (share === undefined ? undefined : `${share}%`);

export const countOf = (count: Figure, noun: string) => counted(toNumber(count), noun);

export const dayText = (day: string) => formatDateTime(day) || day;

/** By their names. What this user may not see, or what was not sent, is left out. */
type Figures = Record<string, Figure | false>;

const known = (figures: Figures) =>
  Object.entries(figures).flatMap(([label, value]) =>
    value === undefined || value === false ? [] : [{ label, value: value ?? undefined }],
  );

export function FigureTiles({ figures }: { figures: Figures }) {
  const metrics = known(figures);
  if (!metrics.length) return null;
  return <MetricGrid inPairs={metrics.length > 3} metrics={metrics} />;
}

type Row = ValueRowProps & { id: number | string };

export const FigureRows = ({ figures }: { figures: Figures }) => (
  <Rows rows={known(figures).map(({ label, value = '–' }) => ({ id: label, label, value }))} />
);

interface RowsProps {
  title?: string;
  /** What their values say. */
  subtitle?: string;
  rows: Row[];
  /** How many there are in all, where these may be only the first. */
  of?: number;
}

/** A card of rows, in their order; nothing where there are none. */
export function Rows({ title, subtitle, rows, of = 0 }: RowsProps) {
  const { colors } = useTheme();
  if (!rows.length) return null;
  const part = rows.length < of && `${rows.length} of ${of}`;
  return (
    <View style={styles.block}>
      {title ? <AppSectionHeader title={title} subtitle={[part, subtitle].filter(Boolean).join(' · ')} /> : null}
      <AppSurface padding={{ horizontal: 16 }}>
        {rows.map(({ id, ...row }, index) => (
          <View key={id} style={[styles.row, index > 0 && styles.line, { borderColor: colors.outlineVariant }]}>
            <ValueRow {...row} />
          </View>
        ))}
      </AppSurface>
    </View>
  );
}

/** What the figures count, in a few words; only what this user's figures need. */
export function Notes({ lines }: { lines: (string | false | undefined)[] }) {
  const { colors } = useTheme();
  const shown = lines.filter((line) => line);
  if (!shown.length) return null;
  return (
    <View style={styles.notes}>
      {shown.map((line) => (
        <Text key={line || ''} variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
          {line}
        </Text>
      ))}
    </View>
  );
}

interface WorkspaceMessageProps {
  title: string;
  detail: string;
  actionLabel?: string;
  onAction?: () => void;
}

/** Why a section has no figures, and perhaps a way on. */
export function WorkspaceMessage({ title, detail, actionLabel, onAction }: WorkspaceMessageProps) {
  const { colors } = useTheme();
  return (
    <View style={styles.message}>
      <Text variant="titleMedium" role="heading" style={styles.centred}>
        {title}
      </Text>
      <Text variant="bodyMedium" style={[styles.centred, { color: colors.onSurfaceVariant }]}>
        {detail}
      </Text>
      {actionLabel && onAction ? <AppButton onPress={onAction}>{actionLabel}</AppButton> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: 8 },
  notes: { gap: 4 },
  row: { paddingVertical: 12 },
  line: { borderTopWidth: StyleSheet.hairlineWidth },
  message: { alignItems: 'center', gap: 8, paddingVertical: 32, paddingHorizontal: 16 },
  centred: { textAlign: 'center' },
});
