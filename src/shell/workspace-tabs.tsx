import Feather from '@expo/vector-icons/Feather';
import { useTheme } from '@/design/theme/use-theme';
import { PaperBottomTabs } from './paper-bottom-tabs';

/** The workspace's tabs. Each joins the bar with its page. */
export function Layout() {
  const { colors } = useTheme();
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
      <PaperBottomTabs.Screen name="index" options={{ href: null }} />
      <PaperBottomTabs.Screen
        name="profile"
        options={{ title: 'Me', tabBarIcon: ({ color }) => <Feather name="user" size={20} color={color} /> }}
      />
    </PaperBottomTabs>
  );
}
