import { StyleSheet, View } from 'react-native';
import { ValueRow } from '@/design/texts/value-row';
import type { SalesChartPoint } from './sales-series';

/** The amounts of a chart as rows, latest first. Above the points they would overlap. */
export const Sums = ({ points, money }: { points: SalesChartPoint[]; money: (amount: number) => string }) => (
  <View style={styles.sums}>
    {points.toReversed().map(({ fullLabel, value }) => (
      <ValueRow key={fullLabel} label={fullLabel} value={money(value)} />
    ))}
  </View>
);

const styles = StyleSheet.create({ sums: { gap: 4, paddingTop: 12 } });
