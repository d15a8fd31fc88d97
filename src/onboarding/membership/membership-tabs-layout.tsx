import { useIsFocused } from 'expo-router';
import Tabs from 'expo-router/tabs';
import type { ComponentProps } from 'react';
import { StyleSheet } from 'react-native';
import { BelowMessages } from '@/core/alerts/message-room';
import { FeatherGlyph } from '@/design/glyph';
import { useTheme } from '@/design/theme/use-theme';

const TABS: { name: string; title: string; icon: ComponentProps<typeof FeatherGlyph>['name'] }[] = [
  { name: 'invitations', title: 'Invitations', icon: 'inbox' },
  { name: 'help', title: 'Help', icon: 'help-circle' },
  { name: 'profile', title: 'Profile', icon: 'user' },
];

/** Where people without a working membership live. */
export function MembershipTabsLayout() {
  const { colors } = useTheme();
  const isInView = useIsFocused();
  return (
    <Tabs
      screenOptions={{
        headerShown: false,
        tabBarActiveTintColor: colors.primary as string,
        tabBarInactiveTintColor: colors.textTertiary as string,
        tabBarHideOnKeyboard: true,
        // As high as the bar itself, so that messages show above it.
        tabBarBackground: () => <BelowMessages isInView={isInView} style={StyleSheet.absoluteFill} />,
        tabBarStyle: { backgroundColor: colors.surface, borderTopColor: colors.outlineVariant, height: 60 },
        sceneStyle: { backgroundColor: colors.background },
      }}
    >
      {TABS.map(({ name, title, icon }) => (
        <Tabs.Screen
          key={name}
          name={name}
          options={{ title, tabBarIcon: ({ color }) => <FeatherGlyph name={icon} size={20} color={color} /> }}
        />
      ))}
    </Tabs>
  );
}
