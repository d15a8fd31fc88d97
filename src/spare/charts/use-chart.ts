import { useWindowDimensions } from 'react-native';
import { useAppSettings } from '@/core/display-settings';
import { MAX_CONTENT_WIDTH } from '@/design/page/widths';
import { useTheme } from '@/design/theme/use-theme';
import type { SalesChartPoint } from './sales-series';

export type ChartDisplaySettings = Record<
  'cumulativeMode' | 'highlightPeak' | 'showDataLabels' | 'showGrid' | 'showTooltips' | 'showLegend' | 'smoothLines',
  boolean
>;

export interface ChartViewProps {
  /** Oldest first. */
  points: SalesChartPoint[];
  /** The organization's currency if missing. */
  currency?: string;
  color: string;
  settings: ChartDisplaySettings;
}

/** Colours, sizes and formats for every kind of chart. */
export function useChart({ points, currency, color, settings }: ChartViewProps) {
  const { colors } = useTheme();
  const { formatPrice } = useAppSettings();
  const width = Math.min(useWindowDimensions().width, MAX_CONTENT_WIDTH);
  const peak = Math.max(0, ...points.map(({ value }) => value));
  // Labels may be wider than their point, because not every point has one.
  const labelWidth = width / Math.max(2, points.filter(({ label }) => label).length * 2);
  return {
    colors,
    width,
    maxValue: Math.max(1, peak),
    /** The distance between two points in a chart of this width. */
    spacing: (chartWidth: number) => (points.length > 1 ? chartWidth / (points.length - 1) : 0),
    colorOf: ({ value }: SalesChartPoint, defaultColor = color) =>
      settings.highlightPeak && value === peak ? colors.tertiary : defaultColor,
    money: (amount: number) => formatPrice(amount, currency),
    axisLabel: {
      color: colors.onSurfaceVariant,
      fontSize: 11,
      fontWeight: '600',
      width: labelWidth,
      maxWidth: labelWidth,
      alignSelf: 'center',
    } as const,
  };
}
