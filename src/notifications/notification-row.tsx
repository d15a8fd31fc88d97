/*
 * Draws one notification as a pressable card. Its payload and the signed-in user decide the target
 * page; its priority decides the colour, which the bar loses once it is read. A press first
 * reports the reading through onRead, then marks cached data as stale and opens the target.
 */
import { useQueryClient } from '@tanstack/react-query';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { isStaleAfterNotification } from '@/core/cache/stale-keys';
import { openFromOutside } from '@/core/routes/go-to';
import { notificationHref } from '@/core/routes/notification-href';
import { useLocalAuth } from '@/core/session/auth-context';
import { Touchable } from '@/design/buttons/touchable';
import { AppSurface } from '@/design/cards/surface';
import { Chip2 } from '@/design/texts/chip';
import { useTheme } from '@/design/theme/use-theme';
import type { AppNotification } from '@/records/notification';
import { toDisplayDate, toReadableLabel, toShortLabel } from './event-types';

const PRIORITY_COLORS = { critical: 'error', high: 'tertiary', normal: 'primary', low: 'outline' } as const;

/**
 * onRead may be missing, as it is while another mark is under way; a press then still opens the
 * target.
 */
type NotificationRowProps = { notification: AppNotification; onRead?: () => void };

/** A press marks the notification as read and opens its page. */
export function NotificationRow({ notification, onRead }: NotificationRowProps) {
  const { user } = useLocalAuth();
  const cache = useQueryClient();
  const { colors } = useTheme();
  const { title, body, priority, read_at, created_at, payload } = notification;
  // Some backends leave the type out.
  const type = notification.type || 'notification';
  // A missing payload counts as an empty one. Without a target the row can still be pressed while
  // it is unread, and its body is shown in full.
  const target = notificationHref(payload ?? {}, user);
  // Falls back twice: no priority counts as normal, and one that the table lacks takes primary.
  // "critical" gives colors.error.
  const color = colors[PRIORITY_COLORS[priority ?? 'normal'] ?? 'primary'];
  const quiet = { color: colors.onSurfaceVariant };

  function open() {
    // Comes before the check of the target, so a notification that leads nowhere can be marked as
    // read too.
    if (!read_at) onRead?.();
    if (!target) return;
    // Done before the page opens, so that it does not take data cached before the event for fresh.
    void cache.invalidateQueries({ predicate: isStaleAfterNotification });
    openFromOutside(target);
  }

  return (
    <AppSurface padding={0}>
      <Touchable disabled={Boolean(read_at) && !target} onPress={open} style={styles.row}>
        <View style={[styles.bar, { backgroundColor: read_at ? colors.surfaceDisabled : color }]} />
        <View style={styles.content}>
          <Text variant="titleSmall" numberOfLines={2}>
            {title || toReadableLabel(type)}
          </Text>
          {/* Cut only if the notification has a page to read on. */}
          <Text variant="bodyMedium" numberOfLines={target ? 2 : undefined} style={quiet}>
            {body?.trim() || 'No message'}
          </Text>
          <View style={styles.foot}>
            <Chip2 size="sm" label={toShortLabel(type)} />
            <Text variant="labelSmall" style={quiet}>
              {toDisplayDate(created_at)}
            </Text>
            {read_at ? null : (
              <Text variant="labelMedium" style={[styles.new, { color }]}>
                New
              </Text>
            )}
          </View>
        </View>
      </Touchable>
    </AppSurface>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row' },
  bar: { width: 4 },
  content: { flex: 1, gap: 4, padding: 12 },
  foot: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 8, rowGap: 4, marginTop: 4 },
  new: { marginLeft: 'auto' },
});
