import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useAppSettings } from '@/core/display-settings';
import { capitalizeStr, counted } from '@/core/formats/text';
import { routeHref } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { useAge } from '@/core/use-clock';
import { useGrowingList } from '@/core/use-growing-list';
import { AppSurface } from '@/design/cards/surface';
import { ListRow } from '@/design/lists/list-row';
import { Glyph, type GlyphName } from '@/design/pictures/glyph';
import { Amount } from '@/design/texts/amount';
import { AppSectionHeader } from '@/design/texts/section-header';
import { useTheme } from '@/design/theme/use-theme';
import type { Sale } from '@/records/sale';
import { SaleStatusChip } from './sale-status-chip';
import { type SaleTimelineEntry, useSaleRecordsTimeline } from './use-sale-records-timeline';

/** The history of a sale. Payments, deliveries and returns open their own page. */
export function SaleRecordTimelineSection({ sale }: { sale: Sale }) {
  const timeline = useSaleRecordsTimeline(sale);
  const entries = useGrowingList(timeline);
  return (
    <AppSurface padding={{ horizontal: 16, top: 16 }}>
      <AppSectionHeader title="Sale Record Timeline" action={<SaleStatusChip status={sale.status} />} />
      {entries.map((entry, index) => (
        <Entry key={entry.key} entry={entry} sale={sale} last={index === timeline.length - 1} />
      ))}
    </AppSurface>
  );
}

const ICONS: Partial<Record<string, GlyphName>> = {
  payment: 'credit-card-outline',
  delivery: 'truck-delivery-outline',
};

function Entry({ entry, sale, last }: { entry: SaleTimelineEntry; sale: Sale; last: boolean }) {
  const { colors } = useTheme();
  const { id, type, title, subtitle, date } = entry;
  const age = useAge(date);
  const open = () =>
    goTo(
      routeHref('/org/history/sales/sale-record', {
        saleId: sale.id,
        storeId: sale.store.id || null,
        entryId: id,
        entryType: type,
        entryTitle: title,
      }),
    );
  return (
    <ListRow
      icon={<Glyph name={ICONS[type ?? ''] ?? 'information-outline'} size={17} color={colors.primary} />}
      titleComponent={
        <View style={styles.line}>
          <View style={styles.title}>
            <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
              {capitalizeStr(age)}
            </Text>
            <Text variant="titleSmall">{title}</Text>
          </View>
          <Figures entry={entry} />
        </View>
      }
      description={subtitle}
      // Aligns the figures with those of rows that have an arrow.
      right={id ? undefined : <View style={styles.noArrow} />}
      onPress={id ? open : undefined}
      last={last}
    />
  );
}

const COLORS = { default: 'onSurface', success: 'success', error: 'error', warning: 'warning' } as const;

function Figures({ entry }: { entry: SaleTimelineEntry }) {
  const { qty, amount, tone } = entry;
  const color = useTheme().colors[COLORS[tone]];
  const { formatAmount } = useAppSettings();
  const figures = [qty && counted(qty, 'Item'), amount && formatAmount(amount)].filter(Boolean);
  // Red entries are refunds and rejected returns: their figures get a minus.
  const sign = tone === 'error' ? '- ' : '';
  return (
    <View style={styles.figures}>
      {figures.map((figure) => (
        <Amount key={figure} style={{ color }}>
          {sign + figure}
        </Amount>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  // Large figures move below the title.
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 12 },
  title: { flexGrow: 1, flexShrink: 1, flexBasis: 110 },
  figures: { marginLeft: 'auto', alignItems: 'flex-end' },
  noArrow: { width: 15 },
});
