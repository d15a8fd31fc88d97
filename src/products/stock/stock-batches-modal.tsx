import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useRestOfPages } from '@/core/query-hooks';
import type { OpenFlag } from '@/core/use-boolean';
import { useTheme } from '@/design/theme/use-theme';
import { useOrgInfo } from '@/organizations/use-org';
import { itemsOf, searchFor, searchTextOf } from '@/pages/list-items';
import { ListWindow } from '@/pages/list-window';
import type { Variant } from '@/records/variant';
import { STOCK_PAGE_SIZE, useInfiniteStockBatches } from '../queries';
import { BatchCard } from './batch-card';
import { BatchDetailSheet } from './batch-detail-sheet';
import { groupByMonth } from './batch-months';

type StockBatchesModalProps = {
  variant: Pick<Variant, 'id' | 'title' | 'product_id'>;
  modal: OpenFlag;
};

export function StockBatchesModal({ variant, modal }: StockBatchesModalProps) {
  const { colors } = useTheme();
  const settings = useOrgInfo().org?.settings;
  const [search, setSearch] = useState('');
  // The sheet still shows its batch while it slides away.
  const [detail, setDetail] = useState({ batchId: 0, open: false });
  const batches = useInfiniteStockBatches(variant.product_id, variant.id, STOCK_PAGE_SIZE, Boolean(modal.value));

  const loaded = itemsOf(batches.data);
  const total = batches.data?.pages[0]?.count;
  const numbers = loaded.map(({ batch_number }) => searchTextOf([batch_number]));
  const found = searchFor(loaded, numbers, search);
  useRestOfPages(batches, Boolean(modal.value && search.trim()));
  const thresholds = {
    warning: settings?.expiry_warning_threshold ?? 0,
    critical: settings?.expiry_critical_threshold ?? 0,
  };

  return (
    <ListWindow
      visible={Boolean(modal.value)}
      onClose={modal.onFalse}
      title="All Stock Batches"
      list={{ ...batches, data: batches.data && groupByMonth(found) }}
      search={{ placeholder: 'Search by batch number', text: search, onChange: setSearch }}
      intro={
        <View style={styles.intro}>
          <Text variant="titleMedium" style={styles.title}>
            {variant.title}
          </Text>
          {total === undefined ? null : <Text variant="bodyMedium">{`Total: ${total}`}</Text>}
        </View>
      }
      row={(row) =>
        'heading' in row ? (
          <Text variant="labelLarge" role="heading" style={[styles.month, { color: colors.onSurfaceVariant }]}>
            {row.heading}
          </Text>
        ) : (
          <BatchCard batch={row} thresholds={thresholds} onPress={() => setDetail({ batchId: row.id, open: true })} />
        )
      }
      empty={{
        title: 'No stock batches available yet.',
        description: 'Begin adding new stock to see the batches here.',
      }}
    >
      <BatchDetailSheet
        productId={variant.product_id}
        variantId={variant.id}
        {...detail}
        setOpen={(open) => setDetail({ ...detail, open })}
      />
    </ListWindow>
  );
}

const styles = StyleSheet.create({
  intro: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'baseline', gap: 16 },
  title: { flex: 1 },
  month: { textAlign: 'center', textTransform: 'uppercase' },
});
