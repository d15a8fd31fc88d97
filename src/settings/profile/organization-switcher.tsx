import { StyleSheet, View } from 'react-native';
import { useAlert } from '@/core/alerts/alert-context';
import { getMediaUrl } from '@/core/formats/media';
import { getCityLabel } from '@/core/formats/text';
import { getAccessibleStores } from '@/core/permissions/roles';
import { useLocalAuth } from '@/core/session/auth-context';
import { getCountryLabel } from '@/core/tables/countries';
import { useSingleAction } from '@/core/use-single-action';
import type { DialogSwitch } from '@/forms/picker-dialog';
import { useOrg } from '@/organizations/use-org';
import type { StoreRecord } from '@/records/store';
import { useStore } from '@/stores/use-store';
import { SwitchSheet } from './switch-sheet';

type Choice = number | null;

interface OrganizationSwitcherProps {
  modal: DialogSwitch;
  storeModal?: DialogSwitch;
  pendingOrgId: Choice;
  setPendingOrgId: (id: Choice) => void;
  pendingStoreId: Choice;
  setPendingStoreId: (id: Choice) => void;
}

const placeOf = (city?: string, country?: string) =>
  [getCityLabel(city), getCountryLabel(country ?? '')].filter(Boolean).join(', ');
const messageOf = (error: unknown, fallback: string) => (error instanceof Error && error.message) || fallback;

const countStores = (stores: StoreRecord[] = []) => `${stores.length} ${stores.length === 1 ? 'store' : 'stores'}`;

const describeStore = ({ address }: StoreRecord) =>
  [address?.street, placeOf(address?.city, address?.country)].filter(Boolean).join(', ');

/** Moves the whole app to another organization or another store. */
export function OrganizationSwitcher({
  modal,
  storeModal,
  pendingOrgId,
  setPendingOrgId,
  pendingStoreId,
  setPendingStoreId,
}: OrganizationSwitcherProps) {
  const { user } = useLocalAuth();
  const { showSnackbar } = useAlert();
  const { organizations, currentOrg, switchOrg } = useOrg();
  const { storeId, switchStore } = useStore();

  const pendingOrg = organizations.find(({ id }) => id === pendingOrgId);
  const stores = pendingOrgId === currentOrg?.id ? getAccessibleStores(user) : (pendingOrg?.stores ?? []);
  const pendingStore = stores.find(({ id }) => id === pendingStoreId);

  const [changeOrganization, isChangingOrganization] = useSingleAction(async () => {
    if (!pendingOrgId) return;
    try {
      // The store of the old organization may still be marked.
      await switchOrg(pendingOrgId, pendingStore?.id);
    } catch (error) {
      const message = messageOf(error, 'Unable to switch organization.');
      showSnackbar({ title: 'Organization switch failed', message, variant: 'error' });
      return;
    }
    modal.onFalse();
    const message = `You have switched to ${pendingOrg?.name}.`;
    showSnackbar({ title: 'Organization switched', message, variant: 'success' });
  });

  const [changeStore, isChangingStore] = useSingleAction(async () => {
    try {
      await switchStore(pendingStoreId);
    } catch (error) {
      const message = messageOf(error, 'Unable to switch store.');
      showSnackbar({ title: 'Store switch failed', message, variant: 'error' });
      return;
    }
    storeModal?.onFalse();
    const message = `You have switched to ${pendingStore?.name}.`;
    showSnackbar({ title: 'Store switched', message, variant: 'success' });
  });

  return (
    <View style={styles.host} pointerEvents="box-none">
      <SwitchSheet
        title="Switch Organization"
        sheet={modal}
        entries={organizations.map(({ id, name, stores: own, city, country, logo }) => ({
          id,
          title: name,
          lines: [countStores(own), placeOf(city, country)],
          picture: getMediaUrl(logo),
        }))}
        marked={pendingOrgId}
        onMark={setPendingOrgId}
        canSwitch={Boolean(pendingOrgId) && pendingOrgId !== currentOrg?.id}
        isSwitching={isChangingOrganization}
        onSwitch={changeOrganization}
      />
      {storeModal ? (
        <SwitchSheet
          title="Switch Store"
          sheet={storeModal}
          entries={stores.map((store) => ({
            id: store.id,
            title: store.name,
            lines: [describeStore(store)],
            picture: getMediaUrl(store.banner),
          }))}
          marked={pendingStoreId}
          onMark={setPendingStoreId}
          canSwitch={Boolean(pendingStoreId) && pendingStoreId !== storeId}
          isSwitching={isChangingStore}
          onSwitch={changeStore}
        />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({ host: { position: 'absolute' } });
