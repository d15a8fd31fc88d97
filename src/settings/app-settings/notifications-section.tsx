import { useRouter } from 'expo-router';
import { APP_ROUTES, routeHref } from '@/core/routes/app-routes';
import { Card, SectionHeader } from '@/design/cards/settings-section';
import { ListRow } from '@/design/lists/list-row';

/** The link to the notification preferences. */
export function NotificationsSection() {
  const router = useRouter();
  return (
    <>
      <SectionHeader title="Notifications" />
      <Card>
        <ListRow
          icon="notifications-outline"
          title="Notification Preferences"
          value="Manage"
          onPress={() => router.navigate(routeHref(APP_ROUTES.orgNotifications, { view: 'preferences' }))}
          last
        />
      </Card>
    </>
  );
}
