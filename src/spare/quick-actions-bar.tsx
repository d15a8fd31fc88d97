/*
 * Draws a floating bar with shortcuts to a few pages. The buttons come from the `ACTIONS` table,
 * and a press navigates to the route in its entry. To change a shortcut, edit the table; the
 * rendering follows it.
 */
import { useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { AppButton, roleColors } from '@/design/buttons/button';
import { IonGlyph } from '@/design/pictures/glyph';
import { useTheme } from '@/design/theme/use-theme';

/**
 * `as const` keeps each mode and icon name as a literal type, which the button and glyph props can
 * check. The label also serves as the React key, so it must be unique.
 */
const ACTIONS = [
  { label: 'New Sale', icon: 'add', mode: 'contained', route: APP_ROUTES.orgCart },
  { label: 'Add Product', icon: 'cube-outline', mode: 'tonal', route: APP_ROUTES.orgStore },
  { label: 'View Reports', icon: 'stats-chart-outline', mode: 'tonal', route: APP_ROUTES.orgHistorySales },
] as const;

/** Three buttons at the bottom of a page, above its content. */
export function QuickActionsBar() {
  const router = useRouter();
  const { colors } = useTheme();
  return (
    <View style={[styles.bar, { backgroundColor: colors.surface }]}>
      {ACTIONS.map(({ label, icon, mode, route }) => (
        <AppButton
          key={label}
          size="xs"
          mode={mode}
          icon={<IonGlyph name={icon} size={12} color={roleColors(colors, 'primary', mode).content} />}
          onPress={() => router.navigate(route)}
          style={styles.button}
        >
          {label}
        </AppButton>
      ))}
    </View>
  );
}

/**
 * Because of the absolute position the bar takes no space in the layout, so the page needs room at
 * its end for it.
 */
const styles = StyleSheet.create({
  bar: {
    position: 'absolute',
    left: 8,
    right: 8,
    bottom: 8,
    flexDirection: 'row',
    gap: 6,
    padding: 6,
    borderWidth: 1,
    borderColor: '#D1D5DB',
    borderRadius: 10,
  },
  button: { flex: 1 },
});
