/*
 * Holds the shared look of the refer pages: a header preset, text formatters, a card, a section
 * heading and several kinds of rows. The components keep no state and load nothing; their content
 * comes in as props and their colours mostly from the theme. Missing dates, rates and detail
 * values appear as a dash, so callers can pass optional fields on unchecked.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon, ProgressBar, Text } from 'react-native-paper';
import { aliasDate } from '@/core/formats/dates';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { leavePage } from '@/core/routes/leave-page';
import type { Metric } from '@/design/cards/metric-grid';
import { AppSurface } from '@/design/cards/surface';
import { ListRow, type ListRowProps } from '@/design/lists/list-row';
import type { PageHeaderProps } from '@/design/page/page-header';
import { Amount } from '@/design/texts/amount';
import { ListedValue } from '@/design/texts/value-row';
import { useTheme } from '@/design/theme/use-theme';

/** For the `header` of a page: "back" leads to the dashboard if the page was the first one opened. */
export const REFER_HEADER: Omit<PageHeaderProps, 'title'> = {
  hideActions: true,
  onBackPress: () => leavePage(APP_ROUTES.orgAffiliate),
};

/**
 * These colours are the same in each theme. The keys also form the type `Medal`, so a new medal
 * needs just an entry here.
 */
const MEDALS = { bronze: '#CD7F32', silver: '#A8A9AD', gold: '#D4AF37' };

export type Medal = keyof typeof MEDALS;

/**
 * An empty text counts as missing too. `formatRate` is stricter: it replaces only null and
 * undefined, so a rate of 0 is shown as "0%".
 */
export const formatWhen = (time?: string | null) => (time ? aliasDate(time) : '—');

/** 12.5 stands for 12.5 %. */
export const formatRate = (rate?: number | string | null) => (rate == null ? '—' : `${rate}%`);

export const ReferCard = ({ children }: { children?: ReactNode }) => (
  <AppSurface radius={16} padding={{ horizontal: 16 }}>
    {children}
  </AppSurface>
);

/**
 * Pass the title in normal case: the style turns it into capitals.
 */
export function ReferSectionHeader({ title }: { title: string }) {
  const { colors } = useTheme();
  return (
    <Text variant="labelMedium" role="heading" style={[styles.sectionHeader, { color: colors.primary }]}>
      {title}
    </Text>
  );
}

/** One tile of a `MetricGrid`. */
export type StatTile = Metric;

interface DetailRowProps {
  label: string;
  value?: string | number | null;
  onPress?: () => void;
  last?: boolean;
}

/**
 * `value` is taken out of the props so that the spread can't put a null back over the dash. A
 * value of 0 is kept and shown.
 */
export const DetailRow = ({ value, ...row }: DetailRowProps) => <ListedValue value={value ?? '—'} {...row} />;

interface CommissionRowProps extends Pick<ListRowProps, 'onPress' | 'last' | 'bare'> {
  title: string;
  subtitle?: string;
  amount: string;
}

/**
 * `amount` must be formatted already and carry no sign: "12.00" becomes "+12.00".
 */
export function CommissionRow({ subtitle, amount, ...row }: CommissionRowProps) {
  const { colors } = useTheme();
  const gain = `+${amount}`;
  return (
    <ListRow
      titleNumberOfLines={1}
      description={subtitle}
      right={<Amount style={[styles.bold, { color: colors.primary }]}>{gain}</Amount>}
      {...row}
    />
  );
}

interface AchievementRowProps {
  title: string;
  subtitle?: string;
  icon?: Medal;
  /** From 0 to 1. */
  progress: number;
  /**
   * Adds only the tick to the title. The bar follows `progress` alone, so a complete row with 0.4
   * still shows a bar filled to 40 %.
   */
  complete?: boolean;
  last?: boolean;
}

/**
 * `progress` is limited to its range before it is drawn: 1.3 fills the bar and -0.2 leaves it
 * empty. The border colour is set on each row, but the line has a width only if the row isn't the
 * last. The bar is labelled with the plain title, without the tick.
 */
export function AchievementRow({ title, subtitle, icon, progress, complete, last }: AchievementRowProps) {
  const { colors } = useTheme();
  return (
    <View style={[styles.achievement, !last && styles.line, { borderColor: colors.outlineVariant }]}>
      <View style={styles.title}>
        <Text variant="bodyLarge" style={styles.titleText}>
          {complete ? `✓ ${title}` : title}
        </Text>
        {icon ? <Icon source="medal" size={18} color={MEDALS[icon]} /> : null}
      </View>
      {subtitle ? (
        <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
          {subtitle}
        </Text>
      ) : null}
      <ProgressBar progress={Math.min(Math.max(progress, 0), 1)} aria-label={title} style={styles.bar} />
    </View>
  );
}

const styles = StyleSheet.create({
  bold: { fontWeight: '700' },
  // Closer to its own card than to the one above.
  sectionHeader: {
    marginTop: 8,
    marginBottom: -8,
    fontWeight: '700',
    letterSpacing: 1.2,
    textTransform: 'uppercase',
  },
  achievement: { gap: 6, paddingVertical: 14 },
  line: { borderBottomWidth: StyleSheet.hairlineWidth },
  title: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  titleText: { flexShrink: 1 },
  bar: { height: 6, marginTop: 4, borderRadius: 3 },
});
