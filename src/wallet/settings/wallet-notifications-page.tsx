import { Text } from 'react-native-paper';
import { reportFailure } from '@/core/alerts/report-failure';
import {
  useNotificationPreferences,
  useNotificationSavePreferences,
} from '@/core/notifications/notification-preferences';
import { ListSection } from '@/design/lists/list-section';
import { Banner } from '@/design/states/banner';
import { useTheme } from '@/design/theme/use-theme';
import { ListInput } from '@/forms/list-input';
import { DataPage } from '@/pages/data-page';

const WALLET_NOTIFICATION_LABELS = {
  'wallet.credited': 'Credits received',
  'wallet.debited': 'Debits / charges',
  'wallet.withdrawal.requested': 'Withdrawal requested',
  'wallet.withdrawal.approved': 'Withdrawal approved',
  'wallet.withdrawal.paid': 'Withdrawal paid',
  'wallet.withdrawal.rejected': 'Withdrawal rejected',
  'wallet.withdrawal.failed': 'Withdrawal failed',
  'wallet.frozen': 'Wallet frozen',
  'wallet.unfreeze.scheduled': 'Unfreeze scheduled',
  'wallet.unfrozen': 'Wallet unfrozen',
};

/** Switches the notifications of single wallet events. Each switch saves at once. */
export function WalletNotificationsPage() {
  const { colors } = useTheme();
  const { mutateAsync } = useNotificationSavePreferences();
  const save = (type: string, isWanted: boolean) => {
    mutateAsync({ types: { [type]: isWanted } }).catch((error) =>
      reportFailure(error, 'Please try again.', 'Preferences not saved'),
    );
  };
  return (
    <DataPage title="Wallet Notifications" header={{ hideActions: true }} query={useNotificationPreferences()}>
      {({ mute_all, types }) => (
        <>
          <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
            Choose which wallet events should notify you. Global mute and channel settings still apply from app
            notifications.
          </Text>
          <Banner
            variant="error"
            message={
              mute_all
                ? 'All notifications are muted. Unmute them in Notification Preferences to receive wallet alerts.'
                : undefined
            }
          />
          <ListSection title="Transaction alerts">
            <ListInput
              items={Object.entries(WALLET_NOTIFICATION_LABELS).map(([name, title]) => ({
                name,
                title,
                value: types[name] === undefined || Boolean(types[name]),
                disabled: mute_all,
              }))}
              onChange={save}
            />
          </ListSection>
        </>
      )}
    </DataPage>
  );
}
