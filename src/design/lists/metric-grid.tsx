import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { MAX_CONTENT_WIDTH } from '@/design/page/widths';
import { formatNumber } from '@/design/texts/value-formats';
import { MetricTile } from './metric-tile';

export interface Metric {
  label: string;
  /** A count, or money as text. Undefined while it is unknown: zero would be wrong. */
  value: number | string | undefined;
  /** Opens the list that the number is about. */
  onPress?: () => void;
}

interface MetricGridProps {
  metrics: (Metric | false)[];
  /** Two in a row, for four numbers: the last one would have its own row otherwise. */
  inPairs?: boolean;
}

/** Numbers next to each other, in one type size: three in a row, or fewer if they are long. */
export function MetricGrid({ metrics, inPairs = false }: MetricGridProps) {
  const tiles = metrics
    .filter((metric) => metric !== false)
    .map(({ value, ...metric }) => ({
      ...metric,
      value: typeof value === 'number' ? formatNumber(value) : (value ?? '–'),
    }));
  const { width, fontScale } = useWindowDimensions();
  const longest = Math.max(...tiles.map(({ value }) => value.length));
  /** The width for each letter of the longest number. If a number were cut, it would read as a lower one. */
  const roomIn = (columns: number) =>
    ((Math.min(width, MAX_CONTENT_WIDTH) - 48) / columns - 20) / longest / Math.min(fontScale, 1.1);
  const hasLargeLetters = width < 300 * fontScale;
  const wanted = inPairs || hasLargeLetters ? 2 : 3;
  const columns = [wanted, tiles.length % 2 ? 1 : 2].find((number) => roomIn(number) > 6) ?? 1;
  const room = roomIn(Math.min(columns, tiles.length));
  const figure = room > 12 ? 'titleLarge' : room > 9 ? 'titleMedium' : 'labelMedium';
  // In large letters, a long name needs the whole row.
  const share = hasLargeLetters && columns > 1 ? styles.asItFits : { flexBasis: `${90 / columns}%` as const };
  return (
    <View style={styles.grid}>
      {tiles.map((tile) => (
        <MetricTile key={tile.label} {...tile} figure={figure} style={[styles.tile, share]} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  tile: { flexGrow: 1, paddingHorizontal: 10 },
  asItFits: { minWidth: '48%' },
});
