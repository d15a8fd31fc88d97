import { StyleSheet, View } from 'react-native';
import { PieChart } from 'react-native-gifted-charts';
import { Text } from 'react-native-paper';
import { sumOf } from '@/core/formats/lists';
import { type ChartViewProps, useChart } from './use-chart';

export const PieChartView = (props: ChartViewProps) => <SlicesChart {...props} />;

export const DonutChartView = (props: ChartViewProps) => <SlicesChart {...props} hasHole />;

/** A point without sales gets a slice too. */
const MIN_VALUE = 0.0001;
const LEGEND_LENGTH = 5;
/** Smaller slices have no room for a text. */
const MIN_SHARE_FOR_TEXT = 0.08;

function SlicesChart({ hasHole, ...props }: ChartViewProps & { hasHole?: boolean }) {
  const { points, color, settings } = props;
  const { colors, colorOf, money } = useChart(props);
  // Without red, which means an error.
  const cycle = [color, colors.tertiary, colors.secondary, colors.info, colors.primaryContainer];
  const total = sumOf(points, ({ value }) => value);
  const slices = points.map((point, index) => ({
    value: Math.max(MIN_VALUE, point.value),
    color: colorOf(point, cycle[index % cycle.length]),
    text: point.value < total * MIN_SHARE_FOR_TEXT ? '' : point.label || String(index + 1),
    tooltipText: `${point.fullLabel}: ${money(point.value)}`,
  }));

  return (
    <View style={styles.row}>
      <View style={styles.chart}>
        <PieChart
          data={slices}
          radius={80}
          showText={settings.showDataLabels}
          textColor={colors.onSurface}
          textSize={11}
          focusOnPress={settings.showTooltips}
          showTooltip={settings.showTooltips}
          tooltipBackgroundColor={colors.surface}
          tooltipBorderRadius={10}
          donut={hasHole}
          innerRadius={hasHole ? 52 : undefined}
          innerCircleColor={colors.surface}
          centerLabelComponent={
            hasHole
              ? () => (
                  <View style={styles.hole}>
                    <Text variant="labelLarge" style={[styles.bold, { color: colors.onSurface }]}>
                      {money(total)}
                    </Text>
                    <Text variant="labelSmall" style={{ color: colors.onSurfaceVariant }}>
                      Total sales
                    </Text>
                  </View>
                )
              : undefined
          }
        />
      </View>
      {settings.showLegend ? (
        <View style={hasHole ? styles.donutLegend : styles.pieLegend}>
          {points.slice(0, LEGEND_LENGTH).map((point, index) => (
            <View key={point.fullLabel} style={styles.entry}>
              <View style={[styles.dot, { backgroundColor: slices[index]?.color }]} />
              <View style={styles.entryTexts}>
                <Text variant="labelMedium" numberOfLines={2}>
                  {point.fullLabel}
                </Text>
                <Text variant="labelSmall" style={{ color: colors.onSurfaceVariant }}>
                  {money(point.value)}
                </Text>
              </View>
            </View>
          ))}
        </View>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  chart: { flex: 1, alignItems: 'center' },
  hole: { alignItems: 'center' },
  bold: { fontWeight: '800' },
  donutLegend: { width: 150, gap: 12 },
  pieLegend: { minWidth: 150, gap: 12 },
  entry: { flexDirection: 'row', gap: 8 },
  entryTexts: { flex: 1 },
  dot: { width: 10, height: 10, borderRadius: 5, marginTop: 4 },
});
