import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { figureVariant, MetricTile } from './metric-tile';
import { formatNumber } from './value-formats';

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

/** Numbers next to each other: three in a row, or fewer if they are long. */
export function MetricGrid({ metrics, inPairs = false }: MetricGridProps) {
  const tiles = metrics
    .filter((metric) => metric !== false)
    .map(({ value, ...metric }) => ({
      ...metric,
      value: typeof value === 'number' ? formatNumber(value) : (value ?? '–'),
    }));
  const figure = figureVariant(...tiles.map(({ value }) => value));
  // In large letters, a long name needs the whole row.
  const { width, fontScale } = useWindowDimensions();
  const half = width < 300 * fontScale ? styles.asItFits : styles.half;
  return (
    <View style={styles.grid}>
      {tiles.map((tile) => (
        <MetricTile key={tile.label} {...tile} figure={figure} style={[styles.tile, inPairs && half]} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  tile: { flexGrow: 1, minWidth: '30%' },
  half: { flexBasis: '45%' },
  asItFits: { minWidth: '48%' },
});
