import { useRouter } from 'expo-router';
import { Alert } from 'react-native';
import { reportFailure } from '@/core/alerts/report-failure';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { useCheckedChange } from '@/old/use-checked-change';
import { useOrg } from '../use-org';

type Created = {
  orgId: number;
  storeId: number;
  name: string;
  /** An earlier try has made it, maybe of other answers. */
  isAsFirstSent: boolean;
};

const AS_FIRST_SENT = 'It stands as it was first sent: change on its own page what you have entered otherwise since.';

/** Asks whether to go on in the organization that was just created. */
export function useAfterCreation(leave: () => void) {
  const router = useRouter();
  const { switchOrg } = useOrg();
  const checked = useCheckedChange();

  const workThere = async ({ orgId, storeId }: Pick<Created, 'orgId' | 'storeId'>) => {
    try {
      await checked(switchOrg(orgId, storeId), ({ current_org }) => current_org?.id === orgId);
      router.replace(APP_ROUTES.appIndex);
    } catch (error) {
      reportFailure(error, 'Your organization was created, but could not be opened.', 'Organization switch failed');
      leave();
    }
  };

  return ({ orgId, storeId, name, isAsFirstSent }: Created) =>
    Alert.alert(
      'Organization created',
      // Its user may have begun another one by now.
      `${name}: Your organization has been created successfully${isAsFirstSent ? `. ${AS_FIRST_SENT}` : ''}`,
      [
        { text: 'Switch to new organization', onPress: () => void workThere({ orgId, storeId }) },
        { text: 'Stay', style: 'cancel', onPress: leave },
      ],
      { cancelable: false },
    );
}
