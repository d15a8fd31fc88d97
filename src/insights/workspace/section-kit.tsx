import { StyleSheet, View } from 'react-native';
import { useAppSettings } from '@/core/display-settings';
import { counted } from '@/core/formats/text';
import { formatDateTime } from '@/core/formats/value-formats';
import { MetricGrid } from '@/design/cards/metric-grid';
import { ListSection } from '@/design/lists/list-section';
import { TextLines } from '@/design/texts/text-lines';
import { ListedValue, type ValueRowProps } from '@/design/texts/value-row';
import { toNumber } from '../sales-ranges';

export type Figure = number | string | undefined;

/** Formats money. A missing figure stays undefined. */
export function useMoney() {
  const { formatPrice } = useAppSettings();
  return (amount: Figure) => (amount === undefined ? undefined : formatPrice(toNumber(amount)));
}

export const percent = (share: Figure) => (share === undefined ? undefined : `${share}%`);

export const countOf = (count: Figure, noun: string) => counted(toNumber(count), noun);

export const dayText = (day: string) => formatDateTime(day) || day;

/** Figures by label. False (not allowed) and undefined (not sent) are left out. */
type Figures = Record<string, Figure | false>;

const known = (figures: Figures) =>
  Object.entries(figures).flatMap(([label, value]) =>
    value === undefined || value === false ? [] : [{ label, value }],
  );

export function FigureTiles({ figures }: { figures: Figures }) {
  const metrics = known(figures);
  if (!metrics.length) return null;
  return <MetricGrid inPairs={metrics.length > 3} metrics={metrics} />;
}

/** The value is false if the user may not see it. */
type Row = Omit<ValueRowProps, 'value'> & { id: number | string; value: string | false | undefined };

export const FigureRows = ({ figures }: { figures: Figures }) => (
  <Rows rows={known(figures).map(({ label, value }) => ({ id: label, label, value: String(value) }))} />
);

interface RowsProps {
  title?: string;
  /** Explains the values. */
  subtitle?: string;
  rows: Row[];
  /** The number of all rows, if `rows` may be only the first. */
  total?: number;
}

/** A card of rows. Nothing is shown without rows. */
export function Rows({ title, subtitle, rows, total = 0 }: RowsProps) {
  if (!rows.length) return null;
  const part = rows.length < total && `${rows.length} of ${total}`;
  return (
    <ListSection title={title} subtitle={[part, subtitle].filter(Boolean).join(' · ')}>
      {rows.map(({ id, value, ...row }, index) => (
        <ListedValue key={id} {...row} value={value || ''} last={index === rows.length - 1} />
      ))}
    </ListSection>
  );
}

/** Short notes on the figures. */
export function Notes({ lines }: { lines: (string | false | undefined)[] }) {
  if (!lines.some(Boolean)) return null;
  return (
    <View style={styles.notes}>
      <TextLines lines={lines} variant="bodySmall" />
    </View>
  );
}

const styles = StyleSheet.create({ notes: { gap: 4 } });
