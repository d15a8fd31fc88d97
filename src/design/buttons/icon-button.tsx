import { type ComponentProps, use } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Badge, IconButton as KitIconButton } from 'react-native-paper';
import { useTheme } from '@/design/theme/use-theme';
import { type ButtonVariant, roleColors } from './button';
import { InputEnabled } from './input-enabled';

const CORNERS = { sm: 8, lg: 16, full: 9999 };

type KitIconButtonProps = ComponentProps<typeof KitIconButton>;

type IconButtonProps = Omit<KitIconButtonProps, 'mode' | 'style'> & {
  variant?: Exclude<ButtonVariant, 'success'>;
  mode?: 'icon' | 'tonal' | NonNullable<KitIconButtonProps['mode']>;
  rounded?: keyof typeof CORNERS;
  badge?: string | number;
  style?: StyleProp<ViewStyle>;
};

export function IconButton({
  variant = 'primary',
  mode = 'icon',
  rounded = 'full',
  badge,
  iconColor,
  style,
  disabled,
  onPress,
  ...rest
}: IconButtonProps) {
  const { colors } = useTheme();
  const isInputEnabled = use(InputEnabled);
  const role = mode === 'contained' || mode === 'tonal' ? roleColors(colors, variant, mode) : null;
  // React Native Paper shows a grey disc behind a disabled button with a container. An icon without one has none.
  const bareMode = disabled ? undefined : 'contained';
  return (
    <View style={styles.badgeRow}>
      <View>
        <KitIconButton
          {...rest}
          onPress={isInputEnabled ? onPress : undefined}
          disabled={disabled}
          mode={mode === 'icon' ? bareMode : mode === 'tonal' ? 'contained-tonal' : mode}
          containerColor={role?.fill ?? 'transparent'}
          iconColor={role?.content ?? iconColor}
          style={[styles.iconButton, style, { borderRadius: CORNERS[rounded] }]}
          contentStyle={[styles.ring, { borderRadius: CORNERS[rounded] }]}
        />
        {badge ? <Badge style={styles.badge}>{badge}</Badge> : null}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  badgeRow: { flexDirection: 'row' },
  // React Native Paper's buttons are smaller than 44 points, and cut off touches and focus rings beside them.
  iconButton: { margin: 0, minWidth: 44, minHeight: 44 },
  ring: { outlineOffset: -2 },
  badge: { position: 'absolute', top: -2, right: -2 },
});
