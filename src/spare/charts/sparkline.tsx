/*
 * Picks a chart view by name and prepares its points. An empty series becomes one zero point, a
 * bar chart goes through `mergePoints` with the limit of 7, and running sums are taken last, if
 * `cumulativeMode` is set.
 */
import { BarChartView } from './bar-chart-view';
import { AreaChartView, LineChartView } from './line-charts';
import { DonutChartView, PieChartView } from './pie-charts';
import { mergePoints, type SalesChartPoint } from './sales-series';
import type { ChartViewProps } from './use-chart';

const VIEWS = { line: LineChartView, area: AreaChartView, bar: BarChartView, pie: PieChartView };
const MAX_BARS = 7;
const NOTHING: SalesChartPoint[] = [{ value: 0, label: '', fullLabel: 'No data' }];

/**
 * Values 2, 3 and 5 become 2, 5 and 10. Each point is copied, so the caller's series keeps its own
 * values.
 */
function runningSums(points: SalesChartPoint[]): SalesChartPoint[] {
  let sum = 0;
  return points.map((point) => {
    sum += point.value;
    return { ...point, value: sum };
  });
}

/** Draws a series as the chosen kind of chart. The default is a donut. */
export function Sparkline({ chartView, ...props }: ChartViewProps & { chartView?: string }) {
  const View = VIEWS[chartView as keyof typeof VIEWS] ?? DonutChartView;
  const given = props.points.length ? props.points : NOTHING;
  const points = chartView === 'bar' ? mergePoints(given, MAX_BARS) : given;
  return <View {...props} points={props.settings.cumulativeMode ? runningSums(points) : points} />;
}
