import { usePermissions } from '@/core/permissions/use-permissions';
import { EntypoGlyph, FeatherGlyph } from '@/design/glyph';
import { useTheme } from '@/design/theme/use-theme';
import { PaperBottomTabs } from './paper-bottom-tabs';
import { Tab, useTabsAhead } from './tabs-ahead';

/** The workspace's tabs. Each joins the bar with its page. */
export function Layout() {
  const { colors } = useTheme();
  const { can } = usePermissions();
  const open = { pos: can('make_sales'), sales: can('view_sales'), store: can('manage_store'), profile: true };
  const names = Object.keys(open) as (keyof typeof open)[];
  const waits = useTabsAhead(names.filter((name) => open[name]));
  const tab = (name: keyof typeof open) => ({ href: open[name] ? undefined : null, lazy: waits(name) });

  return (
    <PaperBottomTabs
      shifting={false}
      labeled
      screenLayout={({ children }) => <Tab>{children}</Tab>}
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
        options={{ title: 'Home', tabBarIcon: ({ color }) => <FeatherGlyph name="home" size={20} color={color} /> }}
      />
      <PaperBottomTabs.Screen
        name="pos"
        options={{
          title: 'Sell',
          ...tab('pos'),
          tabBarIcon: ({ color }) => <FeatherGlyph name="shopping-cart" size={20} color={color} />,
        }}
      />
      <PaperBottomTabs.Screen
        name="store"
        options={{
          title: 'Store',
          ...tab('store'),
          tabBarIcon: ({ color }) => <EntypoGlyph name="shop" size={24} color={color} />,
        }}
      />
      <PaperBottomTabs.Screen
        name="sales"
        options={{
          title: 'History',
          ...tab('sales'),
          tabBarIcon: ({ color }) => <FeatherGlyph name="clock" size={20} color={color} />,
        }}
      />
      <PaperBottomTabs.Screen
        name="profile"
        options={{
          title: 'Me',
          ...tab('profile'),
          tabBarIcon: ({ color }) => <FeatherGlyph name="user" size={20} color={color} />,
        }}
      />
    </PaperBottomTabs>
  );
}
