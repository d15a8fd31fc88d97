import { BarChart } from 'react-native-gifted-charts';
import { Text } from 'react-native-paper';
import { type ChartViewProps, useChart } from './use-chart';

export function BarChartView(props: ChartViewProps) {
  const { points, color, settings } = props;
  const { colors, width, maxValue, spread, colorOf, money, axisLabel } = useChart(props);
  const topLabel = { color: colors.onSurfaceVariant, marginBottom: 6 } as const;
  return (
    <BarChart
      data={points.map((point) => ({
        value: point.value,
        label: point.label,
        frontColor: colorOf(point),
        gradientColor: colors.primaryContainer,
        topLabelComponent: settings.showDataLabels
          ? () => (
              <Text variant="labelSmall" style={topLabel}>
                {money(point.value)}
              </Text>
            )
          : undefined,
      }))}
      frontColor={color}
      showGradient
      barWidth={18}
      roundedTop
      roundedBottom
      spacing={spread(width / 5)}
      noOfSections={4}
      maxValue={maxValue}
      height={152}
      overflowTop={settings.showDataLabels ? 20 : 0}
      xAxisThickness={0}
      yAxisThickness={0}
      hideYAxisText
      hideOrigin
      rulesColor={colors.outlineVariant}
      hideRules={!settings.showGrid}
      xAxisLabelTextStyle={axisLabel}
    />
  );
}
