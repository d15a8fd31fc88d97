/*
 * Shows the notifications as a filtered list under a row of controls. The read state goes to the
 * query hook, while the event type is applied here to what is already loaded. Rows, counts and the
 * empty text all follow from that filtered result. Pressing a row marks one notification as read,
 * and the button marks all of them through a mutation of its own.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import {
  useInfiniteNotifications,
  useNotificationMarkAllAsRead,
  useNotificationMarkAsRead,
} from '@/core/notifications/notification-hooks';
import { useSingleAction } from '@/core/use-single-action';
import { Button } from '@/design/buttons/button';
import { DropdownSelectMenu } from '@/design/menus/dropdown-select-menu';
import type { PageHeaderProps } from '@/design/page/page-header';
import { useTheme } from '@/design/theme/use-theme';
import { itemsOf } from '@/pages/list-items';
import { ListPage } from '@/pages/list-page';
import { NOTIFICATION_FILTER_TYPES, toShortLabel } from './event-types';
import { NotificationRow } from './notification-row';

/**
 * Stands for no filter in both menus, so it must differ from each real state and event type.
 */
const ALL = 'all';
const READ_STATES = [
  { id: ALL, name: 'All' },
  { id: 'unread', name: 'Unread' },
];
const EVENT_TYPES = [
  { id: ALL, name: 'All event types' },
  ...NOTIFICATION_FILTER_TYPES.map((id) => ({ id, name: toShortLabel(id) })),
];
const NO_FILTER = { state: ALL, type: ALL };

/** The event type filters only the notifications that are loaded. */
export function NotificationInboxView({ header }: { header: PageHeaderProps }) {
  const { colors } = useTheme();
  // Both choices share one state object, so each menu writes its own field and repeats the other;
  // leaving it out would lose that filter.
  const [{ state, type }, setFilter] = useState(NO_FILTER);
  const isUnreadOnly = state !== ALL;
  const list = useInfiniteNotifications(isUnreadOnly);
  const markRead = useNotificationMarkAsRead();
  const markAll = useNotificationMarkAllAsRead();
  // A failed request is turned into undefined here, so the press below, which awaits nothing,
  // leaves no unhandled rejection.
  const [markAllRead, isMarkingAll] = useSingleAction(() => markAll.mutateAsync().catch(() => undefined));

  // The read state is checked again although the hook was asked for unread ones: an item whose
  // read_at is set after loading drops out of the unread view without a new request.
  const shown = itemsOf(list.data).filter(
    (item) => (type === ALL || item.type === type) && (!isUnreadOnly || !item.read_at),
  );
  // Counts within the filtered rows: with three shown and one of them read, the line says 3 in
  // total and 2 unread. At zero the button is disabled.
  const unread = shown.filter(({ read_at }) => !read_at).length;
  const isFiltered = isUnreadOnly || type !== ALL;

  // The data handed to the page stays undefined until something is loaded, which keeps loading
  // distinct from an empty result. While one mark is pending the rows get no onRead, and a press
  // then only opens the target.
  return (
    <ListPage
      title="Notifications"
      header={header}
      list={{ ...list, data: list.data && shown }}
      row={(item) => (
        <NotificationRow notification={item} onRead={markRead.isPending ? undefined : () => markRead.mutate(item)} />
      )}
      intro={
        <View style={styles.controls}>
          <View style={styles.filters}>
            <View style={styles.state}>
              <DropdownSelectMenu
                label="Read status"
                placeholder="Select read status"
                selected={state}
                bgColor={colors.surface}
                list={READ_STATES}
                onSelect={({ id }) => setFilter({ state: id, type })}
              />
            </View>
            <View style={styles.type}>
              <DropdownSelectMenu
                label="Event type"
                placeholder="Select event type"
                selected={type}
                bgColor={colors.surface}
                list={EVENT_TYPES}
                onSelect={({ id }) => setFilter({ state, type: id })}
              />
            </View>
          </View>
          {list.data ? (
            <View style={styles.summary}>
              <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
                {`${shown.length} Total  • ${unread} Unread`}
              </Text>
              <Button
                size="sm"
                mode="contained"
                icon="check-all"
                loading={isMarkingAll}
                disabled={!unread || isMarkingAll}
                onPress={() => void markAllRead()}
              >
                Mark all as read
              </Button>
            </View>
          ) : null}
        </View>
      }
      empty={{
        icon: 'bell-check-outline',
        title: 'All clear',
        description: isFiltered
          ? 'No notifications match the current filters.'
          : 'You have no notifications yet. New alerts will appear here.',
        action: { label: 'Reload', mode: 'outlined', onPress: () => void list.refetch() },
        secondaryAction: isFiltered
          ? { label: 'Clear filters', mode: 'tonal', onPress: () => setFilter(NO_FILTER) }
          : undefined,
      }}
    />
  );
}

const styles = StyleSheet.create({
  controls: { gap: 12 },
  // The longest options of both fit on a small phone.
  filters: { flexDirection: 'row', gap: 8 },
  state: { flex: 9, flexDirection: 'row' },
  type: { flex: 10, flexDirection: 'row' },
  summary: { flexDirection: 'row', flexWrap: 'wrap', gap: 12, alignItems: 'center', justifyContent: 'space-between' },
});
