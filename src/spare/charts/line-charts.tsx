import { StyleSheet, View } from 'react-native';
import { CurveType, LineChart } from 'react-native-gifted-charts';
import { Text } from 'react-native-paper';
import { formatNumber } from '@/core/formats/value-formats';
import { Sums } from './sums';
import { type ChartViewProps, useChart } from './use-chart';

export const LineChartView = (props: ChartViewProps) => <SeriesChart {...props} pointRadius={5} />;

export const AreaChartView = (props: ChartViewProps) => <SeriesChart {...props} pointRadius={3} isFilled />;

function SeriesChart({
  pointRadius,
  isFilled,
  ...props
}: ChartViewProps & { pointRadius: number; isFilled?: boolean }) {
  const { points, color, settings } = props;
  const { colors, width, maxValue, spacing, colorOf, money, axisLabel } = useChart(props);
  return (
    <>
      <LineChart
        // The library ignores a change of `curved` after the first render.
        key={String(settings.smoothLines)}
        data={points.map((point) => ({
          value: point.value,
          label: point.label,
          dataPointColor: colorOf(point),
          focusedDataPointColor: colorOf(point),
        }))}
        curved={settings.smoothLines}
        // The default curve can go below zero between two points.
        curveType={CurveType.QUADRATIC}
        adjustToWidth
        parentWidth={width}
        color={color}
        thickness={4}
        areaChart={isFilled}
        startFillColor={color}
        endFillColor={color}
        startOpacity={0.2}
        endOpacity={0.02}
        noOfSections={4}
        maxValue={maxValue}
        initialSpacing={20}
        endSpacing={15}
        spacing={spacing(width - 130)}
        dataPointsColor={color}
        dataPointsRadius={pointRadius}
        xAxisThickness={0}
        yAxisThickness={0}
        rulesType="dashed"
        rulesColor={colors.outlineVariant}
        hideRules={!settings.showGrid}
        hideYAxisText={!settings.showDataLabels}
        formatYLabel={(amount) => formatNumber(amount, { notation: 'compact' })}
        yAxisTextStyle={{ color: colors.onSurfaceVariant, fontSize: 11 }}
        xAxisLabelTextStyle={axisLabel}
        hideOrigin
        height={132}
        animateOnDataChange
        onDataChangeAnimationDuration={300}
        focusEnabled={settings.showTooltips}
        showStripOnFocus={settings.showTooltips}
        showDataPointOnFocus={settings.showTooltips}
        focusedDataPointRadius={5}
        pointerConfig={
          settings.showTooltips
            ? {
                activatePointersOnLongPress: true,
                activatePointersDelay: 0,
                pointerColor: color,
                radius: 6,
                pointerStripWidth: 1,
                pointerStripColor: colors.outlineVariant,
                pointerLabelWidth: 140,
                pointerLabelHeight: 74,
                autoAdjustPointerLabelPosition: true,
                pointerLabelComponent: (items?: { value?: number }[], _?: unknown, index = 0) => {
                  const point = points[index];
                  return (
                    <View
                      style={[styles.tooltip, { backgroundColor: colors.surface, borderColor: colors.outlineVariant }]}
                    >
                      <Text variant="labelSmall" style={{ color: colors.onSurfaceVariant }}>
                        {point?.fullLabel ?? 'No data'}
                      </Text>
                      <Text variant="labelLarge" style={[styles.bold, { color: colors.onSurface }]}>
                        {money(items?.[0]?.value ?? point?.value ?? 0)}
                      </Text>
                    </View>
                  );
                },
              }
            : undefined
        }
      />
      {settings.showDataLabels ? <Sums points={points} money={money} /> : null}
    </>
  );
}

const styles = StyleSheet.create({
  tooltip: { minWidth: 132, padding: 10, borderWidth: 1, borderRadius: 12 },
  bold: { fontWeight: '800' },
});
