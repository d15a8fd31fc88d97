import { useRouter } from 'expo-router';
import { NavigationContext } from 'expo-router/react-navigation';
import { useContext } from 'react';
import { Alert } from 'react-native';
import { emitManagedAlert } from '@/core/alerts/alert-bridge';
import { isTold, reportFailure } from '@/core/alerts/report-failure';
import { APP_ROUTES, routeHref } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { useLeavePage } from '@/core/routes/leave-page';
import { useCheckedChange } from '@/old/use-checked-change';
import { useOrg } from '@/organizations/use-org';

/** Asks where to go on once a store has been opened. */
export function useAfterCreation() {
  const router = useRouter();
  const navigation = useContext(NavigationContext);
  const { orgId, switchOrg } = useOrg();
  const checked = useCheckedChange();

  const leave = useLeavePage();

  const workThere = async (storeId: number) => {
    try {
      // Another phone may have led them to their other business meanwhile.
      await checked(switchOrg(orgId, storeId), ({ current_store }) => current_store?.id === storeId);
    } catch (error) {
      reportFailure(error, 'Your store was created, but could not be opened.', 'Store switch failed');
      leave();
      return;
    }
    goTo(routeHref(APP_ROUTES.orgStore, { storeId }));
  };

  return (store: { id: number; name?: string }) => {
    // Another form may stand there by now.
    if (navigation?.isFocused() === false) {
      const message = `${store.name}: Your store has been created successfully`;
      return emitManagedAlert({ title: 'Store created', message, variant: 'success' });
    }
    Alert.alert(
      isTold(store) ? 'Your store is there' : 'Store created',
      isTold(store) ? 'Where do you want to go on?' : 'Your store has been created successfully',
      [
        { text: 'Switch to new store', onPress: () => void workThere(store.id) },
        {
          text: 'Create another store',
          style: 'cancel',
          onPress: () => router.replace(routeHref(APP_ROUTES.orgManagerStoreForm, { orgId })),
        },
        { text: 'Go back', onPress: leave },
      ],
      { cancelable: false },
    );
  };
}
