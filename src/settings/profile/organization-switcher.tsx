import { getMediaUrl } from '@/core/formats/media';
import { counted, getCityLabel } from '@/core/formats/text';
import { usePermissions } from '@/core/permissions/use-permissions';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { getCountryLabel } from '@/core/tables/countries';
import { useWriteReport } from '@/core/use-reported-write';
import { useSingleAction } from '@/core/use-single-action';
import { useOrg, useOrgInfo } from '@/organizations/use-org';
import type { PostalAddress } from '@/records/person';
import type { ListedStore } from '@/records/store';
import { useStore } from '@/stores/use-store';
import { SwitchSheet } from './switch-sheet';

type SwitcherProps = { visible: boolean; onClose: () => void };

const placeOf = ({ city, country }: Pick<PostalAddress, 'city' | 'country'>) =>
  [getCityLabel(city), getCountryLabel(country)].filter(Boolean).join(', ');

const describeStore = ({ address }: ListedStore) =>
  address ? [address.street, placeOf(address)].filter(Boolean).join(', ') : '';

/** Moves the whole app to another organization. */
export function OrganizationSwitcher({ visible, onClose }: SwitcherProps) {
  const report = useWriteReport();
  const { organizations, currentOrg, switchOrg } = useOrg();
  const { storeId } = useStore();

  const [change, isChanging] = useSingleAction(async (orgId: number, close: () => void) => {
    const name = organizations.find(({ id }) => id === orgId)?.name;
    await report(() => switchOrg(orgId, storeId), {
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
      entries={organizations.map((organization) => ({
        id: organization.id,
        title: organization.name,
        lines: [counted(organization.stores?.length ?? 0, 'store'), placeOf(organization)],
        picture: getMediaUrl(organization.logo),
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
  // Has the addresses and pictures, which the user's record lacks.
  const { org } = useOrgInfo();

  const [change, isChanging] = useSingleAction(async (nextId: number, close: () => void) => {
    const name = stores.find(({ id }) => id === nextId)?.name;
    await report(() => switchStore(nextId), {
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
      entries={stores
        .map((store) => org?.stores?.find(({ id }) => id === store.id) ?? store)
        .map((store) => ({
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
