import { APP_ROUTES, routeHref } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { Card, SectionHeader } from '@/design/cards/settings-section';
import { ListRow } from '@/design/lists/list-row';

/** The link to the notification preferences. */
export function NotificationsSection() {
  return (
    <>
      <SectionHeader title="Notifications" />
      <Card>
        <ListRow
          icon="notifications-outline"
          title="Notification Preferences"
          value="Manage"
          onPress={() => goTo(routeHref(APP_ROUTES.orgNotifications, { view: 'preferences' }))}
          last
        />
      </Card>
    </>
  );
}
