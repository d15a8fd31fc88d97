/*
 * Wraps the snackbar of the kit to colour it by variant. Other props, such as `visible` and
 * `onDismiss`, pass through unchanged.
 */
import type { ComponentProps, ReactNode } from 'react';
import { Snackbar as KitSnackbar, Text } from 'react-native-paper';
import { BANNER_VARIANT_ROLES, type BannerVariant } from '@/design/states/banner';
import { useTheme } from '@/design/theme/use-theme';

interface SnackbarProps extends Omit<ComponentProps<typeof KitSnackbar>, 'style' | 'children'> {
  message?: string;
  variant?: BannerVariant;
  children?: ReactNode;
}

/** A snackbar that its page opens and closes. For ordinary messages use `showSnackbar`. */
export function Snackbar({ message = '', variant = 'info', action, children, ...rest }: SnackbarProps) {
  const { colors } = useTheme();
  // Background and text colour come from the same entry, so they belong together.
  const roles = BANNER_VARIANT_ROLES[variant];
  // Also colours the action, unless the action brings its own `textColor`, which is spread later.
  const color = colors[roles.onContainer];
  return (
    <KitSnackbar
      {...rest}
      action={action && { textColor: color, ...action }}
      style={{ backgroundColor: colors[roles.container] }}
    >
      <Text variant="bodyMedium" style={{ color }}>
        {children ?? message}
      </Text>
    </KitSnackbar>
  );
}
