import { StyleSheet } from 'react-native';
import { Text } from 'react-native-paper';
import { Can } from '@/core/permissions/can';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { AppButton } from '@/design/buttons/button';
import { AppSurface } from '@/design/cards/surface';
import { EmptyState } from '@/design/states/empty-state';
import { SectionTitle } from '@/design/texts/section-title';
import { TabContent } from '@/pages/tabbed-page';
import type { ListedStore } from '@/records/store';
import { StoreRow } from './store-row';

/** The stores of an organization, as a tab of its page. */
export function StoresSection({ stores }: { stores: ListedStore[] }) {
  const active = stores.filter((store) => store.is_active ?? true).length;
  return (
    <TabContent>
      {stores.length ? (
        <>
          <SectionTitle
            title="Stores"
            action={<Text variant="bodyMedium" style={styles.total}>{`Total active: ${active}`}</Text>}
          />
          <AppSurface padding={{ horizontal: 16 }}>
            {stores.map((store, index) => (
              <StoreRow
                key={store.id}
                store={store}
                isOnly={stores.length === 1}
                isLast={index === stores.length - 1}
              />
            ))}
          </AppSurface>
        </>
      ) : (
        <EmptyState title="No stores available." description="" />
      )}
      <Can permission="create_store">
        <AppButton mode="contained" icon="store-plus" onPress={() => goTo(workspaceRoutes.storeForm())}>
          Add new store
        </AppButton>
      </Can>
    </TabContent>
  );
}

// As high as a small button, which other headings have in this place.
const styles = StyleSheet.create({ total: { lineHeight: 32 } });
