import Entypo from '@expo/vector-icons/Entypo';
import Feather from '@expo/vector-icons/Feather';
import { usePermissions } from '@/core/permissions/use-permissions';
import { useTheme } from '@/design/theme/use-theme';
import { PaperBottomTabs } from './paper-bottom-tabs';

/** The workspace's tabs. Each joins the bar with its page. */
export function Layout() {
  const { colors } = useTheme();
  const { can } = usePermissions();
  return (
    <PaperBottomTabs
      shifting={false}
      labeled
      screenOptions={{
        headerShown: false,
        tabBarActiveTintColor: colors.primary,
        tabBarInactiveTintColor: colors.textTertiary,
        tabBarStyle: { backgroundColor: colors.surface, borderTopWidth: 1, borderTopColor: colors.divider },
        sceneStyle: { backgroundColor: colors.background },
      }}
    >
      <PaperBottomTabs.Screen
        name="index"
        options={{ title: 'Home', tabBarIcon: ({ color }) => <Feather name="home" size={20} color={color} /> }}
      />
      <PaperBottomTabs.Screen
        name="pos"
        options={{
          title: 'Sell',
          href: can('make_sales') ? undefined : null,
          tabBarIcon: ({ color }) => <Feather name="shopping-cart" size={20} color={color} />,
        }}
      />
      <PaperBottomTabs.Screen
        name="store"
        options={{
          title: 'Store',
          href: can('manage_store') ? undefined : null,
          tabBarIcon: ({ color }) => <Entypo name="shop" size={24} color={color} />,
        }}
      />
      <PaperBottomTabs.Screen
        name="sales"
        options={{
          title: 'History',
          href: can('view_sales') ? undefined : null,
          tabBarIcon: ({ color }) => <Feather name="clock" size={20} color={color} />,
        }}
      />
      <PaperBottomTabs.Screen
        name="profile"
        options={{ title: 'Me', tabBarIcon: ({ color }) => <Feather name="user" size={20} color={color} /> }}
      />
    </PaperBottomTabs>
  );
}
