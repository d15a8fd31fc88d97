/*
 * Gives the router's tab navigator a bar of its own, while the navigator keeps the routes and the
 * choice of page. The navigator hands its state and options to the bar, which drops hidden routes,
 * finds the open one and draws a memoized tab for each that is left. A press goes back as a
 * `tabPress` event and, unless a listener prevents it, as a navigation action. Tints, the bar's
 * style and whether labels show come from the focused page's options, so they can change with the
 * page.
 */
import { useIsFocused } from 'expo-router';
import type { BottomTabBarProps } from 'expo-router/tabs';
import Tabs from 'expo-router/tabs';
import { type ComponentProps, memo, useEffect, useState } from 'react';
import { type ColorValue, Keyboard, Platform, Pressable, StyleSheet, View, type ViewStyle } from 'react-native';
import { Text } from 'react-native-paper';
import { BelowMessages } from '@/core/alerts/message-room';
import { CountBadge } from '@/design/texts/count-badge';
import { useTheme } from '@/design/theme/use-theme';

type BarProps = { shifting?: boolean; labeled?: boolean; compact?: boolean };
type TabRoute = BottomTabBarProps['state']['routes'][number];
type Options = BottomTabBarProps['descriptors'][string]['options'] & { href?: unknown };

/**
 * Only null hides a route by `href`; a missing one leaves it in the bar. The item style is
 * flattened first, since it may be an array.
 */
const isHidden = (options: Options) =>
  options.href === null || StyleSheet.flatten(options.tabBarItemStyle)?.display === 'none';

/** Whether the keyboard is open. The bar hides then. */
function useKeyboardOpen(hides: boolean): boolean {
  const [isOpen, setIsOpen] = useState(false);
  useEffect(() => {
    if (!hides) return;
    const shown = Keyboard.addListener('keyboardDidShow', () => setIsOpen(true));
    const hidden = Keyboard.addListener('keyboardDidHide', () => setIsOpen(false));
    return () => {
      shown.remove();
      hidden.remove();
      // If `hides` turns false while the keyboard is open, no listener is left to hear it close.
      // Without this reset, the bar would stay away.
      setIsOpen(false);
    };
  }, [hides]);
  return isOpen;
}

/**
 * The Material bar for the router's tab navigator. It looks like the one of React Native Paper, which renders each icon
 * and label twice at every change, and delays the first page.
 */
function PaperBottomTabBar({
  state,
  descriptors,
  navigation,
  insets: { left, right },
  shifting = false,
  labeled = true,
  compact = false,
}: BottomTabBarProps & BarProps) {
  const { colors } = useTheme();
  const optionsOf = (key: string): Options => descriptors[key]?.options ?? {};
  const routes = state.routes.filter((route) => !isHidden(optionsOf(route.key)));
  const focusedKey = state.routes[state.index]?.key ?? '';
  const focused = optionsOf(focusedKey);
  // `state.index` counts hidden routes too, so the open tab is found by its key. With index, sell,
  // a hidden store and me, a `state.index` of 3 gives the key of me, which is at place 2 here. If
  // the focused route is itself hidden, `findIndex` gives -1, and the first tab is marked as open.
  const place = Math.max(
    routes.findIndex((route) => route.key === focusedKey),
    0,
  );
  const hasLabels = focused.tabBarShowLabel !== false && labeled;
  const isAway = useKeyboardOpen(focused.tabBarHideOnKeyboard ?? Platform.OS === 'android');

  const target = state.key;
  // The event has to go out before the action, since its listeners decide whether the page
  // changes. `target` names this navigator's state, so that no other navigator takes the action.
  const open = ({ key, name, params }: TabRoute) => {
    const event = navigation.emit({ type: 'tabPress', target: key, canPreventDefault: true });
    if (!event.defaultPrevented) navigation.dispatch({ type: 'NAVIGATE', payload: { name, params }, target });
  };
  const hold = ({ key }: TabRoute) => navigation.emit({ type: 'tabLongPress', target: key });

  // Both sides get the larger inset, which keeps the tabs centred: insets of 0 and 44 leave 44 on
  // each side.
  return (
    <BelowMessages isInView={useIsFocused()}>
      {isAway ? null : (
        <View style={[styles.bar, { backgroundColor: colors.elevation.level2 }, focused.tabBarStyle as ViewStyle]}>
          <View
            role="tablist"
            style={[styles.tabs, { marginHorizontal: Math.max(left, right) }, compact && styles.compact]}
          >
            {routes.map((route, index) => {
              // These are the route's own options, unlike the tints, which are the focused page's.
              // A `tabBarLabel` that is a function isn't called: the title stands in. With
              // `shifting`, closed tabs get an empty label.
              const { title, tabBarLabel, ...options } = optionsOf(route.key);
              const isOpen = index === place;
              return (
                <BarTab
                  key={route.key}
                  route={route}
                  isOpen={isOpen}
                  color={
                    isOpen
                      ? (focused.tabBarActiveTintColor ?? colors.onSecondaryContainer)
                      : (focused.tabBarInactiveTintColor ?? colors.onSurfaceVariant)
                  }
                  name={options.tabBarAccessibilityLabel ?? title}
                  label={
                    hasLabels && (isOpen || !shifting) ? (typeof tabBarLabel === 'string' ? tabBarLabel : title) : ''
                  }
                  icon={options.tabBarIcon}
                  badge={options.tabBarBadge}
                  testID={options.tabBarButtonTestID}
                  onPress={open}
                  onLongPress={hold}
                />
              );
            })}
          </View>
        </View>
      )}
    </BelowMessages>
  );
}

interface BarTabProps {
  route: TabRoute;
  isOpen: boolean;
  color: ColorValue;
  /** The label for screen readers. */
  name?: string;
  label?: string;
  icon: Options['tabBarIcon'];
  /**
   * Only undefined leaves the badge out; a 0 is still passed to `CountBadge`.
   */
  badge?: string | number;
  testID?: string;
  onPress: (route: TabRoute) => void;
  onLongPress: (route: TabRoute) => void;
}

// The bar renders at every change of a page. Memoized tabs only render when they open or close.
const BarTab = memo(({ route, isOpen, color, name, label, icon, badge, testID, onPress, onLongPress }: BarTabProps) => {
  const { colors } = useTheme();
  // The open colour comes after the pressed one in the pill's styles, so pressing the open tab
  // doesn't change its colour.
  return (
    <Pressable
      role="tab"
      aria-label={name}
      aria-selected={isOpen}
      testID={testID}
      onPress={() => onPress(route)}
      onLongPress={() => onLongPress(route)}
      style={[styles.tab, label ? styles.labelled : null]}
    >
      {({ pressed }) => (
        <>
          <View
            style={[
              styles.pill,
              pressed && { backgroundColor: colors.surfaceVariant },
              isOpen && { backgroundColor: colors.secondaryContainer },
            ]}
          >
            {icon?.({ focused: isOpen, color, size: 24 })}
            {badge === undefined ? null : <CountBadge style={styles.badge}>{badge}</CountBadge>}
          </View>
          {label ? (
            <Text variant="labelMedium" maxFontSizeMultiplier={1} numberOfLines={2} style={[styles.label, { color }]}>
              {label}
            </Text>
          ) : null}
        </>
      )}
    </Pressable>
  );
});

/**
 * `tabBar` follows the spread, so one passed by the caller has no effect.
 */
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

/**
 * A padding of 8, the pill's 32, a gap of 4 and two label lines of 13 make 70, just within the
 * tab's 72. A label that grew with the system's font size wouldn't fit, hence its multiplier of 1.
 */
const styles = StyleSheet.create({
  bar: { flexDirection: 'row', justifyContent: 'center' },
  tabs: { flex: 1, flexDirection: 'row' },
  compact: { maxWidth: 480 },
  // "All Expenses" uses some of the space next to "More".
  tab: {
    flexGrow: 1,
    flexShrink: 1,
    minWidth: 0,
    height: 72,
    paddingBottom: 4,
    gap: 4,
    alignItems: 'center',
    justifyContent: 'center',
    outlineOffset: -2,
  },
  // A second line of one label leaves all icons at one height.
  labelled: { justifyContent: 'flex-start', paddingTop: 8 },
  pill: { width: 64, height: 32, borderRadius: 16, alignItems: 'center', justifyContent: 'center' },
  label: { paddingHorizontal: 4, lineHeight: 13, letterSpacing: 0, textAlign: 'center' },
  // A longer badge grows away from the icon.
  badge: { position: 'absolute', top: 2, left: 36 },
});
