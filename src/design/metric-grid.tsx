import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { figureVariant, MetricTile } from './metric-tile';
import { formatNumber } from './value-formats';

export interface Metric {
  label: string;
  /** A count, or money as text. Nothing while it is not known yet: a zero would be a figure too. */
  value: number | string | undefined;
  /** Opens the list behind the figure. */
  onPress?: () => void;
}

interface MetricGridProps {
  metrics: (Metric | false)[];
  /** For four of them, of which the last would stand alone. */
  inPairs?: boolean;
}

/** Figures side by side: three to a row, fewer where they are long. */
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
