import { useRouter } from 'expo-router';
import { Alert } from 'react-native';
import { reportFailure } from '@/core/alerts/report-failure';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { useOrg } from '../use-org';

type Created = { orgId: number; storeId: number };

/** Asks whether to go on in the organization that was just created. */
export function useAfterCreation(leave: () => void) {
  const router = useRouter();
  const { switchOrg } = useOrg();

  const workThere = async ({ orgId, storeId }: Created) => {
    try {
      await switchOrg(orgId, storeId);
      router.replace(APP_ROUTES.appIndex);
    } catch (error) {
      reportFailure(error, 'Your organization was created, but could not be opened.', 'Organization switch failed');
      leave();
    }
  };

  return (created: Created) =>
    Alert.alert(
      'Organization created',
      'Your organization has been created successfully',
      [
        { text: 'Switch to new organization', onPress: () => void workThere(created) },
        { text: 'Stay', style: 'cancel', onPress: leave },
      ],
      { cancelable: false },
    );
}
