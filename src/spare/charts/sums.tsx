import { StyleSheet, View } from 'react-native';
import { ValueRow } from '@/design/value-row';
import type { SalesChartPoint } from './sales-series';

/** Under a chart, the latest first: over its points, amounts would lie on each other. */
export const Sums = ({ points, money }: { points: SalesChartPoint[]; money: (amount: number) => string }) => (
  <View style={styles.sums}>
    {points.toReversed().map(({ fullLabel, value }) => (
      <ValueRow key={fullLabel} label={fullLabel} value={money(value)} />
    ))}
  </View>
);

const styles = StyleSheet.create({ sums: { gap: 4, paddingTop: 12 } });
