/*
 * Switches between two views within one route. The view parameter only sets the starting state;
 * after that the header action flips it, and the route stays the same.
 */
import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import type { HeaderAction } from '@/design/page/page-header';
import { NotificationInboxView } from './inbox-view';
import { NotificationPreferencesView } from './preferences-view';

/** Shows the inbox or the preferences. */
export function NotificationsPage() {
  const { view = 'inbox' } = useLocalSearchParams<{ view?: string }>();
  // Read once on mounting: any value other than "inbox" starts with the preferences.
  const [isInbox, setIsInbox] = useState(view === 'inbox');
  const switchView: HeaderAction = {
    icon: isInbox ? 'tune-variant' : 'email-outline',
    label: isInbox ? 'Preferences' : 'Inbox',
    onPress: () => setIsInbox(!isInbox),
  };
  const header = { hideActions: true, actions: [switchView] };
  return isInbox ? <NotificationInboxView header={header} /> : <NotificationPreferencesView header={header} />;
}
