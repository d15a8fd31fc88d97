import { useWindowDimensions } from 'react-native';
import { useAppSettings } from '@/core/display-settings';
import { useTheme } from '@/design/theme/use-theme';
import { MAX_CONTENT_WIDTH } from '@/design/widths';
import type { SalesChartPoint } from './sales-series';

export type ChartDisplaySettings = Record<
  'cumulativeMode' | 'highlightPeak' | 'showDataLabels' | 'showGrid' | 'showTooltips' | 'showLegend' | 'smoothLines',
  boolean
>;

export interface ChartViewProps {
  /** Oldest first. */
  points: SalesChartPoint[];
  /** Without one, the organization's own. */
  currency?: string;
  color: string;
  settings: ChartDisplaySettings;
}

/** What every kind of chart takes from the series, the theme and the window. */
export function useChart({ points, currency, color, settings }: ChartViewProps) {
  const { colors } = useTheme();
  const { formatPrice } = useAppSettings();
  const width = Math.min(useWindowDimensions().width, MAX_CONTENT_WIDTH);
  const peak = Math.max(0, ...points.map(({ value }) => value));
  // Where only some points have a label, it may reach over the others.
  const labelWidth = width / Math.max(2, points.filter(({ label }) => label).length * 2);
  return {
    colors,
    width,
    maxValue: Math.max(1, peak),
    /** The room between two points, of which one alone needs none. */
    spread: (room: number) => (points.length > 1 ? room / (points.length - 1) : 0),
    colorOf: ({ value }: SalesChartPoint, usual = color) =>
      settings.highlightPeak && value === peak ? colors.tertiary : usual,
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
