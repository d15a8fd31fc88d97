import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { counted } from '@/core/formats/text';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { Touchable } from '@/design/buttons/touchable';
import { AppSurface } from '@/design/cards/surface';
import { KvrImage } from '@/design/pictures/kvr-image';
import { LoadingStatus } from '@/design/states/loading-indicator';
import { useTheme } from '@/design/theme/use-theme';
import type { ProductListItem } from '@/records/product';
import { productSummary } from './price-span';
import { ProductMenu } from './product-menu';
import type { ProductActions } from './use-product-actions';

interface StoreProductItemProps {
  product: ProductListItem;
  storeId: number;
  actions: ProductActions;
  formatAmount: (amount: number) => string;
}

export function StoreProductItem({ product, storeId, actions, formatAmount }: StoreProductItemProps) {
  const { colors } = useTheme();
  const { id, title, image, low_stock_variants } = product;
  const status = actions.statuses[id];
  return (
    <AppSurface padding={0} style={styles.card}>
      <View style={styles.line}>
        <Touchable onPress={() => goTo(workspaceRoutes.product(id, storeId))} style={styles.product}>
          <KvrImage source={image} alt={title} purpose="thumbnail" size="lg" roundness="sm" preview={false} />
          <View style={styles.texts}>
            <Text variant="titleSmall" numberOfLines={2}>
              {title}
            </Text>
            <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
              {productSummary(product, formatAmount)}
            </Text>
            {low_stock_variants > 0 ? (
              <Text variant="bodyMedium" style={{ color: colors.warning }}>
                {counted(low_stock_variants, 'low-stock variant')}
              </Text>
            ) : null}
          </View>
        </Touchable>
        <ProductMenu product={product} storeId={storeId} actions={actions} />
      </View>
      {status ? <LoadingStatus message={status} /> : null}
    </AppSurface>
  );
}

const styles = StyleSheet.create({
  card: { overflow: 'hidden' },
  line: { flexDirection: 'row', alignItems: 'center', paddingRight: 4 },
  product: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', gap: 12, padding: 12 },
  texts: { flex: 1, minWidth: 0, gap: 2 },
});
