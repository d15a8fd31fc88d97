import { useNavigation } from 'expo-router';
import { useRoute } from 'expo-router/react-navigation';
import { type ReactNode, useState } from 'react';
import type { ColorValue } from 'react-native';
import type { PermissionKey } from '@/core/permissions/permission-codes';
import { usePermissions } from '@/core/permissions/use-permissions';
import { useTheme } from '@/design/theme/use-theme';
import { PaperBottomTabs } from './paper-bottom-tabs';
import { Tab, useTabsAhead } from './tabs-ahead';

type AreaTab = {
  /** The name of the tab's route. */
  name: string;
  title: string;
  icon: (sign: { color: ColorValue }) => ReactNode;
  /** The tab shows only for users with this permission. */
  right?: PermissionKey;
};

type AreaTabsProps = { tabs: AreaTab[]; isHome?: boolean };

function AreaTabs({ tabs, isHome = false }: AreaTabsProps) {
  const navigation = useNavigation();
  const { key } = useRoute();
  // If a link opens the tabs a second time, back from the first tab leads to the page beneath.
  const [beginsHere] = useState(() => isHome && navigation.getState()?.routes[0]?.key === key);
  const { colors } = useTheme();
  const { can } = usePermissions();
  const open = tabs.filter(({ right }) => !right || can(right)).map(({ name }) => name);
  const waits = useTabsAhead(open.slice(1));

  return (
    <PaperBottomTabs
      backBehavior={beginsHere ? 'firstRoute' : 'history'}
      screenLayout={({ children }) => <Tab>{children}</Tab>}
      screenOptions={{
        headerShown: false,
        tabBarActiveTintColor: colors.primary,
        tabBarInactiveTintColor: colors.textTertiary,
        tabBarStyle: { backgroundColor: colors.surface, borderTopWidth: 1, borderTopColor: colors.divider },
        sceneStyle: { backgroundColor: colors.background },
      }}
    >
      {tabs.map(({ name, title, icon }) => (
        <PaperBottomTabs.Screen
          key={name}
          name={name}
          options={{
            title,
            tabBarIcon: icon,
            href: open.includes(name) ? undefined : null,
            lazy: waits(name),
          }}
        />
      ))}
    </PaperBottomTabs>
  );
}

/**
 * The layout of an area with its own tabs. Each page has its own header. Back returns to the tab that was open before.
 */
export const areaTabs =
  (...tabs: AreaTab[]) =>
  () => <AreaTabs tabs={tabs} />;

/** Like `areaTabs`, for the first tabs of the app: back leads to the first tab, and then out of the app. */
export const homeTabs =
  (...tabs: AreaTab[]) =>
  () => <AreaTabs tabs={tabs} isHome />;
