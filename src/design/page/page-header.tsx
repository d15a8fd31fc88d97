/*
 * Draws the bar at the top of a page: the way back, the title, the page's own actions, then the
 * app's fixed icons. Counts come from `SiteContext` and colours from the theme and `themeColor`;
 * both go as props to `HeaderIcon`, which draws the buttons and hides a badge of 0. The bar keeps
 * no state of its own, so it follows its props and contexts. Presses go to the caller's functions,
 * `goTo` or `leavePage`.
 */
import { Children, isValidElement, type ReactElement, use } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View } from 'react-native';
import { Text } from 'react-native-paper';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { counted } from '@/core/formats/text';
import { APP_ROUTES, routeHref } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { leavePage } from '@/core/routes/leave-page';
import { SiteContext } from '@/core/session/site-context';
import type { GlyphName } from '@/design/pictures/glyph';
import { useTheme } from '@/design/theme/use-theme';
import type { OfflineCart } from '@/records/cart';
import { HeaderIcon } from './header-icon';

export type HeaderAction = {
  /**
   * Cast to `GlyphName` without a check, so it must be a name that `Glyph` knows.
   */
  icon: string;
  onPress: () => void;
  /** The text of a round badge, or an element that replaces the badge. */
  badge?: string | number | ReactElement;
  /** The label for screen readers, such as "Add product". */
  label?: string;
};

export type PageHeaderProps = {
  title?: string | ReactElement;
  actions?: (HeaderAction | ReactElement | false | null | undefined)[];
  /**
   * Also widens the left padding to 16, since the title then starts the bar.
   */
  noBack?: boolean;
  /**
   * Replaces `leavePage`, so the caller has to do the navigation itself.
   */
  onBackPress?: () => void;
  hideCart?: boolean;
  /**
   * Hides the bell, the cart and the settings icon. The entries of `actions` stay.
   */
  hideActions?: boolean;
  /**
   * Has no effect together with `hideActions`.
   */
  showSettings?: boolean;
  /**
   * Makes the bar taller by the status bar's height, for a page that starts at the top edge of the
   * screen.
   */
  useSafeArea?: boolean;
  themeColor?: 'light' | 'dark' | 'primary';
  /**
   * Applies to a title given as text. An element brings its own style.
   */
  titleStyle?: StyleProp<TextStyle>;
  /**
   * Wins over the background of each `themeColor`.
   */
  backgroundColor?: string;
};

/**
 * Tells action objects from finished elements. Empty entries must be sorted out before, because
 * `in` throws on null and false.
 */
const isAction = (entry: HeaderAction | ReactElement): entry is HeaderAction =>
  !isValidElement(entry) && 'icon' in entry;

/**
 * Adds up quantities, not lines: a cart with lines of 2 and 3 and a cart with a line of 1 give 6.
 * Anything but an array gives 0.
 */
const countUnits = (carts: OfflineCart[] | undefined) =>
  Array.isArray(carts) ? carts.flatMap((cart) => cart.items).reduce((sum, line) => sum + line.quantity, 0) : 0;

const BAR_HEIGHT = 64;
// For the line "No internet connection", which would cover the title.
const ROOM_AT_TOP = 12;

export function PageHeader({
  title,
  actions = [],
  noBack = false,
  onBackPress,
  hideCart = false,
  hideActions = false,
  showSettings = false,
  useSafeArea = false,
  themeColor = 'light',
  titleStyle,
  backgroundColor,
}: PageHeaderProps) {
  const { colors, dark } = useTheme();
  const site = use(SiteContext);
  // A missing site or a value that isn't a number becomes NaN, and then 0.
  const unread = Number(site?.notifications?.unread) || 0;
  const units = countUnits(site?.carts);
  // An undefined colour means the default at the place of use. For light, the back button and the
  // title take `onSurface`, and the other icons take the paler default of `HeaderIcon`.
  const look = {
    light: { background: backgroundColor ?? 'transparent', title: undefined, glyph: undefined },
    dark: { background: backgroundColor ?? colors.surface, title: colors.onSurface, glyph: colors.onBackground },
    primary: { background: dark ? colors.primaryContainer : colors.primary, title: '#ffffff', glyph: '#ffffff' },
  }[themeColor];
  // The context is read directly because it may be null without a provider. The inset then counts
  // as 0.
  const statusBar = use(SafeAreaInsetsContext)?.top ?? 0;
  // Added to both height and top padding, so the room for the title stays the same. An inset of 24
  // gives a height of 88 and a padding of 36.
  const top = useSafeArea ? statusBar : 0;

  return (
    <View
      style={[
        styles.bar,
        {
          height: BAR_HEIGHT + top,
          paddingTop: ROOM_AT_TOP + top,
          paddingLeft: noBack ? 16 : 0,
          backgroundColor: look.background,
          borderColor: colors.outlineVariant,
        },
        themeColor === 'primary' && styles.plain,
      ]}
    >
      {!noBack && (
        <HeaderIcon
          icon="arrow-left"
          label="Back"
          color={look.glyph ?? colors.onSurface}
          onPress={() => (onBackPress ?? leavePage)()}
          style={styles.back}
        />
      )}
      {typeof title === 'string' && title ? (
        <Text
          variant="titleLarge"
          role="heading"
          numberOfLines={2}
          maxFontSizeMultiplier={1.15}
          style={[styles.title, { color: look.title ?? colors.onSurface }, titleStyle]}
        >
          {title}
        </Text>
      ) : (
        <View style={styles.spacer}>{title || null}</View>
      )}
      {Children.toArray(
        actions.map((entry) => {
          // Elements pass through as they are. `Children.toArray` then drops the empty entries and
          // gives the elements keys.
          if (!entry || !isAction(entry)) return entry;
          const { icon, label, badge, onPress } = entry;
          // Without a label, "file-document-outline" is read out as "file document". The name is
          // also the key, so the actions of one header need different names.
          const name = label ?? icon.replace(/-outline$/, '').replaceAll('-', ' ');
          const glyph = icon as GlyphName;
          return <HeaderIcon key={name} icon={glyph} label={name} badge={badge} color={look.glyph} onPress={onPress} />;
        }),
      )}
      {!hideActions && (
        <HeaderIcon
          icon="bell-outline"
          label={unread > 0 ? `Notifications, ${unread} unread` : 'Notifications'}
          badge={unread > 99 ? '99+' : Math.max(unread, 0)}
          color={look.glyph}
          onPress={() => goTo(routeHref(APP_ROUTES.orgNotifications))}
        />
      )}
      {!hideActions && !hideCart && (
        <HeaderIcon
          icon="cart-outline"
          label={units > 0 ? `Cart, ${counted(units, 'item')}` : 'Cart'}
          badge={units}
          color={look.glyph}
          onPress={() => goTo(APP_ROUTES.orgCart)}
        />
      )}
      {!hideActions && showSettings && (
        <HeaderIcon
          icon="cog-outline"
          label="Settings"
          color={look.glyph}
          style={styles.settings}
          onPress={() => goTo(APP_ROUTES.orgAppSettings)}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  // Aligns the last icon with the content, instead of the empty edge of its button.
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingRight: 7,
    gap: 4,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  plain: { borderBottomWidth: 0 },
  spacer: { flex: 1 },
  // Small enough for a second line, which long store names need.
  title: { flex: 1, fontSize: 18, lineHeight: 22, fontWeight: '600' },
  back: { marginLeft: 3, marginRight: -3 },
  settings: { marginLeft: 2 },
});
