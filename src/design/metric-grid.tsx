import { StyleSheet, View } from 'react-native';
import { MetricTile } from './metric-tile';
import { formatNumber } from './value-formats';

export interface Metric {
  label: string;
  /** Nothing while it is not known yet: a zero would be a figure too. */
  value: number | undefined;
}

/** Figures side by side: three to a row, fewer where they are long. */
export const MetricGrid = ({ metrics }: { metrics: (Metric | false)[] }) => (
  <View style={styles.grid}>
    {metrics.map((metric) =>
      metric ? (
        <MetricTile
          key={metric.label}
          label={metric.label}
          value={metric.value === undefined ? '–' : formatNumber(metric.value)}
          style={styles.tile}
        />
      ) : null,
    )}
  </View>
);

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  tile: { flexGrow: 1, minWidth: '30%' },
});
