import { getMediaUrl } from '@/core/formats/media';
import { counted, getCityLabel } from '@/core/formats/text';
import { usePermissions } from '@/core/permissions/use-permissions';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { getCountryLabel } from '@/core/tables/countries';
import { useWriteReport } from '@/core/use-reported-write';
import { useSingleAction } from '@/core/use-single-action';
import { useOrg } from '@/organizations/use-org';
import type { StoreRecord } from '@/records/store';
import { useStore } from '@/stores/use-store';
import { useCheckedChange } from '../use-checked-change';
import { SwitchSheet } from './switch-sheet';

type SwitcherProps = { visible: boolean; onClose: () => void };

const placeOf = (city?: string, country?: string) =>
  [getCityLabel(city), getCountryLabel(country ?? '')].filter(Boolean).join(', ');

const countStores = (stores: StoreRecord[] = []) => counted(stores.length, 'store');

const describeStore = ({ address }: StoreRecord) =>
  [address?.street, placeOf(address?.city, address?.country)].filter(Boolean).join(', ');

/** Moves the whole app to another organization. */
export function OrganizationSwitcher({ visible, onClose }: SwitcherProps) {
  const report = useWriteReport();
  const { organizations, currentOrg, switchOrg } = useOrg();
  const { storeId } = useStore();
  const checked = useCheckedChange();

  const [change, isChanging] = useSingleAction(async (orgId: number, close: () => void) => {
    const name = organizations.find(({ id }) => id === orgId)?.name;
    await report(() => checked(switchOrg(orgId, storeId), ({ current_org }) => current_org?.id === orgId), {
      done: { title: 'Organization switched', message: `You have switched to ${name}.` },
      failed: { title: 'Organization switch failed', message: 'Unable to switch organization.' },
      next: close,
    });
  });

  return (
    <SwitchSheet
      title="Switch Organization"
      visible={visible}
      onClose={onClose}
      entries={organizations.map(({ id, name, stores, city, country, logo }) => ({
        id,
        title: name,
        lines: [countStores(stores), placeOf(city, country)],
        picture: getMediaUrl(logo),
      }))}
      current={currentOrg?.id}
      isSwitching={isChanging}
      onSwitch={change}
      createHref={APP_ROUTES.orgManagerOrganizationForm}
    />
  );
}

/** Moves the whole app to another store of the organization. */
export function StoreSwitcher({ visible, onClose }: SwitcherProps) {
  const report = useWriteReport();
  const { can } = usePermissions();
  const { stores, storeId, switchStore } = useStore();
  const checked = useCheckedChange();

  const [change, isChanging] = useSingleAction(async (nextId: number, close: () => void) => {
    const name = stores.find(({ id }) => id === nextId)?.name;
    await report(() => checked(switchStore(nextId), ({ current_store }) => current_store?.id === nextId), {
      done: { title: 'Store switched', message: `You have switched to ${name}.` },
      failed: { title: 'Store switch failed', message: 'Unable to switch store.' },
      next: close,
    });
  });

  return (
    <SwitchSheet
      title="Switch Store"
      visible={visible}
      onClose={onClose}
      entries={stores.map((store) => ({
        id: store.id,
        title: store.name,
        lines: [describeStore(store)],
        picture: getMediaUrl(store.banner),
      }))}
      current={storeId || undefined}
      isSwitching={isChanging}
      onSwitch={change}
      createHref={can('create_store') && APP_ROUTES.orgManagerStoreForm}
    />
  );
}
