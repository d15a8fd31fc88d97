import { useRouter } from 'expo-router';
import { Alert } from 'react-native';
import { reportFailure } from '@/core/alerts/report-failure';
import { APP_ROUTES, routeHref } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { useLeavePage } from '@/core/routes/leave-page';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { useOrg } from '@/organizations/use-org';

/** Asks where to go on once a store has been created. */
export function useAfterCreation() {
  const router = useRouter();
  const { orgId, switchOrg } = useOrg();
  const leave = useLeavePage();

  const workThere = async (storeId: number) => {
    try {
      // `switchStore` would refuse a store that the user's record doesn't list yet.
      await switchOrg(orgId, storeId);
      goTo(routeHref(APP_ROUTES.orgStore, { storeId }));
    } catch (error) {
      reportFailure(error, 'Your store was created, but could not be opened.', 'Store switch failed');
    }
  };

  return ({ id }: { id: number }) =>
    Alert.alert(
      'Store created',
      'Your store has been created successfully',
      [
        { text: 'Switch to new store', onPress: () => void workThere(id) },
        {
          text: 'Create another store',
          style: 'cancel',
          onPress: () => router.replace(workspaceRoutes.storeForm()),
        },
        { text: 'Go back', onPress: leave },
      ],
      { cancelable: false },
    );
}
