import { useIsFocused } from 'expo-router';
import type { BottomTabBarProps } from 'expo-router/tabs';
import Tabs from 'expo-router/tabs';
import { type ComponentProps, memo } from 'react';
import { StyleSheet } from 'react-native';
import { BottomNavigation, Text } from 'react-native-paper';
import { BelowMessages } from '@/core/alerts/message-room';

type BarProps = { shifting?: boolean; labeled?: boolean; compact?: boolean };
type Options = BottomTabBarProps['descriptors'][string]['options'] & { href?: unknown };

const isHidden = (options: Options) =>
  options.href === null || StyleSheet.flatten(options.tabBarItemStyle)?.display === 'none';

// The bar draws all of its tabs anew at each change, and each of them twice. What doesn't change stays.
const TabIcon = memo(
  ({ draw, ...look }: { draw: Options['tabBarIcon']; focused: boolean; color: string }) =>
    draw?.({ ...look, size: 24 }) ?? null,
);
const TabLabel = memo(({ text, color }: { text?: string; color: string }) => (
  <Text variant="labelMedium" maxFontSizeMultiplier={1} style={[styles.label, { color }]}>
    {text}
  </Text>
));

/** The kit's Material bar, driven by the router's tab navigator. */
export function PaperBottomTabBar({
  state,
  descriptors,
  navigation,
  insets: { top, left, right },
  shifting = false,
  labeled = true,
  compact,
}: BottomTabBarProps & BarProps) {
  const optionsOf = (key: string): Options => descriptors[key]?.options ?? {};
  const routes = state.routes.filter((route) => !isHidden(optionsOf(route.key)));
  const focusedKey = state.routes[state.index]?.key ?? '';
  const focused = optionsOf(focusedKey);
  const place = routes.findIndex((route) => route.key === focusedKey);
  const paramsOf = (key: string) => state.routes.find((route) => route.key === key)?.params;

  return (
    <BelowMessages isInView={useIsFocused()}>
      <BottomNavigation.Bar
        navigationState={{ index: Math.max(place, 0), routes }}
        shifting={shifting}
        compact={compact}
        labeled={focused.tabBarShowLabel === false ? false : labeled}
        activeColor={focused.tabBarActiveTintColor as string | undefined}
        inactiveColor={focused.tabBarInactiveTintColor as string | undefined}
        keyboardHidesNavigationBar={focused.tabBarHideOnKeyboard}
        style={focused.tabBarStyle as ComponentProps<typeof BottomNavigation.Bar>['style']}
        safeAreaInsets={{ top, left, right, bottom: 0 }}
        renderIcon={({ route, focused: isFocused, color }) => (
          <TabIcon draw={optionsOf(route.key).tabBarIcon} focused={isFocused} color={color} />
        )}
        renderLabel={({ route, color }) => {
          const { tabBarLabel, title } = optionsOf(route.key);
          return <TabLabel text={typeof tabBarLabel === 'string' ? tabBarLabel : title} color={color} />;
        }}
        getBadge={({ route }) => optionsOf(route.key).tabBarBadge}
        getTestID={({ route }) => optionsOf(route.key).tabBarButtonTestID}
        getAccessibilityLabel={({ route }) => {
          const { tabBarAccessibilityLabel, title } = optionsOf(route.key);
          return tabBarAccessibilityLabel ?? title;
        }}
        onTabPress={({ route, preventDefault }) => {
          const event = navigation.emit({ type: 'tabPress', target: route.key, canPreventDefault: true });
          if (event.defaultPrevented) preventDefault();
          else {
            const action = {
              type: 'NAVIGATE',
              payload: { name: routeName(state, route.key), params: paramsOf(route.key) },
            };
            navigation.dispatch({ ...action, target: state.key });
          }
        }}
        onTabLongPress={({ route }) => navigation.emit({ type: 'tabLongPress', target: route.key })}
      />
    </BelowMessages>
  );
}

const routeName = (state: BottomTabBarProps['state'], key: string) =>
  state.routes.find((route) => route.key === key)?.name ?? '';

export function PaperBottomTabs({ shifting, labeled, compact, ...tabs }: BarProps & ComponentProps<typeof Tabs>) {
  return (
    <Tabs
      {...tabs}
      tabBar={(bar) => <PaperBottomTabBar {...bar} shifting={shifting} labeled={labeled} compact={compact} />}
    />
  );
}
PaperBottomTabs.Screen = Tabs.Screen;
PaperBottomTabs.Protected = Tabs.Protected;

const styles = StyleSheet.create({ label: { textAlign: 'center', backgroundColor: 'transparent' } });
