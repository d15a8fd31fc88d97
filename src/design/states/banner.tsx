/*
 * Shows a coloured message with an icon, an optional title and optional buttons within the page.
 * The variant selects a pair of theme colours, one for the background and one for the icon and all
 * texts, button labels included. It keeps no state, so the caller hides it by clearing `message`.
 */
import { StyleSheet, View, type ViewProps } from 'react-native';
import { Text } from 'react-native-paper';
import { AppButton } from '@/design/buttons/button';
import { Glyph, type GlyphName } from '@/design/pictures/glyph';
import { KELVARO_TOKENS } from '@/design/theme/tokens';
import { useTheme } from '@/design/theme/use-theme';

export type BannerVariant = 'info' | 'success' | 'warning' | 'error';

/**
 * Holds names of theme colours rather than the colours themselves, so that they are looked up at
 * render and follow the current theme.
 */
export const BANNER_VARIANT_ROLES = {
  info: { container: 'secondaryContainer', onContainer: 'onSecondaryContainer' },
  success: { container: 'primaryContainer', onContainer: 'onPrimaryContainer' },
  warning: { container: 'warningContainer', onContainer: 'onWarningContainer' },
  error: { container: 'errorContainer', onContainer: 'onErrorContainer' },
} as const;

interface BannerProps extends ViewProps {
  title?: string;
  /** The banner shows if there is a message. */
  message?: string;
  variant?: BannerVariant;
  icon?: GlyphName;
  /**
   * The label is also the React key, so two actions of one banner must not share it.
   */
  actions?: { label: string; onPress?: () => void }[];
}

/** A message inside the page. */
export function Banner(props: BannerProps) {
  // `style` is taken out of `rest` so that it adds to the banner's own style instead of replacing
  // it. The others are spread last, so a caller's `role` wins over 'alert'. The default icon is
  // the same for each variant: an error needs its own `icon` to look different.
  const { title, message, variant = 'info', icon = 'information-outline', actions = [], style, ...rest } = props;
  const { colors } = useTheme();
  // A title or actions alone show nothing. The return has to stay below `useTheme`, because hooks
  // must run in the same order on each render.
  if (!message) return null;
  const roles = BANNER_VARIANT_ROLES[variant];
  // The background adds '80' to its colour, an alpha of 128 of 255 or about half. That works only
  // while the theme gives these containers as six-digit hex colours.
  const color = colors[roles.onContainer];
  return (
    <View role="alert" style={[styles.banner, { backgroundColor: `${colors[roles.container]}80` }, style]} {...rest}>
      <View style={styles.message}>
        <Glyph name={icon} size={24} color={color} />
        <View style={styles.texts}>
          {title ? (
            <Text variant="titleMedium" style={{ color }}>
              {title}
            </Text>
          ) : null}
          <Text variant="bodyMedium" style={{ color }}>
            {message}
          </Text>
        </View>
      </View>
      {actions.length > 0 ? (
        <View style={styles.actions}>
          {actions.map(({ label, onPress }) => (
            <AppButton key={label} onPress={onPress} textStyle={{ color }} style={styles.action}>
              {label}
            </AppButton>
          ))}
        </View>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  banner: { padding: 16, gap: 8, borderRadius: KELVARO_TOKENS.radius.card },
  message: { flexDirection: 'row', gap: 16 },
  texts: { flex: 1, minWidth: 0 },
  actions: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end', gap: 8 },
  action: { minHeight: 44 },
});
