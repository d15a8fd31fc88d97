import { BarChart } from 'react-native-gifted-charts';
import { Sums } from './sums';
import { type ChartViewProps, useChart } from './use-chart';

export function BarChartView(props: ChartViewProps) {
  const { points, color, settings } = props;
  const { colors, width, maxValue, spacing, colorOf, money, axisLabel } = useChart(props);
  return (
    <>
      <BarChart
        data={points.map((point) => ({
          value: point.value,
          label: point.label,
          frontColor: colorOf(point),
          gradientColor: colors.primaryContainer,
        }))}
        frontColor={color}
        showGradient
        barWidth={18}
        roundedTop
        roundedBottom
        spacing={spacing(width / 5)}
        noOfSections={4}
        maxValue={maxValue}
        height={152}
        xAxisThickness={0}
        yAxisThickness={0}
        hideYAxisText
        hideOrigin
        rulesColor={colors.outlineVariant}
        hideRules={!settings.showGrid}
        xAxisLabelTextStyle={axisLabel}
      />
      {settings.showDataLabels ? <Sums points={points} money={money} /> : null}
    </>
  );
}
