import dayjs from 'dayjs';
import { useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { dayOf, startOfDay } from '@/core/formats/calendar-day';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { useClock } from '@/core/use-clock';
import { DropdownSelectMenu } from '@/design/menus/dropdown-select-menu';
import { PageHeader } from '@/design/page/page-header';
import { KelvaroMark, KelvaroWordmark } from '@/design/pictures/brand-mark';
import { useTheme } from '@/design/theme/use-theme';
import { DateRangePicker } from '@/forms/date-picker';
import { headerFilterOptions, type SalesChartBucket, type SalesDateRange } from '@/insights/sales-ranges';
import { Later } from './later';
import { SupportPill } from './support-pill';

const OLDEST_DAYS = 1825;
const ALL_STORES = 'All Stores';
const CUSTOM = { id: 'custom', name: 'Custom Range' } as const;

function getGreeting(now: Date) {
  const hour = now.getHours();
  if (hour < 12) return 'Good Morning';
  return hour < 17 ? 'Good Afternoon' : 'Good Evening';
}

interface DashboardHeaderProps {
  activeStoreId: number | 'all';
  storeList: { id: number; name: string }[];
  selectedDateFilter: SalesChartBucket;
  customDateRange: SalesDateRange;
  onStoreChange: (store: number | 'all') => void;
  onDateChange: (bucket: SalesChartBucket) => void;
  onCustomDateChange: (range: SalesDateRange) => void;
  onRefresh: () => void;
}

/** The top of Home, with the choice of store and days. */
export function DashboardHeader(props: DashboardHeaderProps) {
  const { activeStoreId, storeList, onStoreChange, onRefresh } = props;
  const { colors, dark } = useTheme();
  const greeting = useClock(getGreeting);
  const content = dark ? colors.onBackground : colors.onPrimary;
  // A browser has no pull to refresh.
  const refresh = Platform.OS === 'web' && { icon: 'refresh', label: 'Refresh', onPress: onRefresh };
  const support = {
    icon: 'face-agent',
    label: 'Support',
    badge: <Later>{() => <SupportPill />}</Later>,
    onPress: () => goTo(APP_ROUTES.orgSupport),
  };
  return (
    <View style={[styles.block, { backgroundColor: dark ? colors.primaryContainer : colors.primary }]}>
      <PageHeader noBack themeColor="primary" title={<Brand color={content} />} actions={[refresh, support]} />
      <View style={styles.lower}>
        <Text variant="titleMedium" role="heading" style={[styles.greeting, { color: content }]}>
          {`Hi, ${greeting}`}
        </Text>
        <View style={styles.choices}>
          <DropdownSelectMenu
            label="Store Preview"
            placeholder="Select store"
            list={[{ id: 'all', name: ALL_STORES }, ...storeList]}
            selected={activeStoreId === 'all' ? ALL_STORES : String(activeStoreId)}
            onSelect={({ id }) => onStoreChange(id === 'all' ? id : Number(id))}
            bgColor={colors.surface}
          />
          <DateMenu {...props} />
        </View>
      </View>
    </View>
  );
}

const Brand = ({ color }: { color: string }) => (
  <View style={styles.brand}>
    <View style={styles.shell}>
      <KelvaroMark size={28} variant="monochrome" color={color} />
    </View>
    <KelvaroWordmark width={70} color={color} />
  </View>
);

function DateMenu({ selectedDateFilter, customDateRange, onDateChange, onCustomDateChange }: DashboardHeaderProps) {
  const { colors } = useTheme();
  const today = useClock(dayOf);
  const [isPicking, setIsPicking] = useState(false);
  const shortDay = (day?: string) => dayjs(startOfDay(day)).format('MMM D');
  const isCustom = selectedDateFilter === CUSTOM.id;

  return (
    <>
      <DropdownSelectMenu
        // The key resets the menu after the calendar was dismissed. Otherwise it would show "Custom Range".
        key={String(isPicking)}
        label="Date Range"
        placeholder="Select range"
        icon="calendar-outline"
        list={[
          ...headerFilterOptions.map(({ label, value }) => ({ id: value, name: label })),
          { ...CUSTOM, selected: isCustom },
        ]}
        selected={
          isCustom
            ? `${shortDay(customDateRange.startDate)} to ${shortDay(customDateRange.endDate)}`
            : selectedDateFilter
        }
        onSelect={({ id }) => (id === CUSTOM.id ? setIsPicking(true) : onDateChange(id))}
        bgColor={colors.surface}
      />
      <DateRangePicker
        visible={isPicking}
        onClose={() => setIsPicking(false)}
        value={customDateRange}
        earliest={dayjs(startOfDay(today)).subtract(OLDEST_DAYS, 'day').format('YYYY-MM-DD')}
        latest={today}
        onPick={(range) => {
          onCustomDateChange(range);
          onDateChange(CUSTOM.id);
        }}
      />
    </>
  );
}

const styles = StyleSheet.create({
  block: { borderBottomLeftRadius: 14, borderBottomRightRadius: 14 },
  brand: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  shell: { padding: 4, borderRadius: 8, backgroundColor: '#00000050' },
  lower: { paddingHorizontal: 16, paddingBottom: 12, gap: 8 },
  greeting: { fontWeight: '600' },
  choices: { flexDirection: 'row', gap: 8, minHeight: 54 },
});
