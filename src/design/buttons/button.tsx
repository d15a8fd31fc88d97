import { createContext, type ReactElement, type ReactNode, use } from 'react';
import { Pressable, type StyleProp, StyleSheet, type TextStyle, type ViewStyle } from 'react-native';
import { type ButtonProps as KitProps, Text } from 'react-native-paper';
import { type GlyphName, GlyphOrElement } from '@/design/pictures/glyph';
import { Spinner } from '@/design/states/spinner';
import type { ThemeColors } from '@/design/theme/theme';
import { useTheme } from '@/design/theme/use-theme';
import { AreButtonsHeld } from './held-buttons';
import { InputEnabled } from './input-enabled';

export type ButtonSize = 'xs' | 'sm' | 'md' | 'lg' | 'xl';
export type ButtonMode = 'contained' | 'tonal' | 'outlined' | 'text';
export type ButtonVariant = 'primary' | 'secondary' | 'tertiary' | 'success' | 'error';
type ButtonIcon = string | ReactElement | null;

const SIZES = {
  xs: {
    box: { minHeight: 24, paddingHorizontal: 8, paddingVertical: 2, gap: 4, borderRadius: 6 },
    icon: 12,
    text: 'labelMedium',
  },
  sm: {
    box: { minHeight: 32, paddingHorizontal: 12, paddingVertical: 4, gap: 6, borderRadius: 8 },
    icon: 16,
    text: 'labelLarge',
  },
  md: {
    box: { minHeight: 40, paddingHorizontal: 16, paddingVertical: 6, gap: 8, borderRadius: 8 },
    icon: 20,
    text: 'titleMedium',
  },
  lg: {
    box: { minHeight: 48, paddingHorizontal: 20, paddingVertical: 8, gap: 8, borderRadius: 12 },
    icon: 24,
    text: 'titleMedium',
  },
  xl: {
    box: { minHeight: 56, paddingHorizontal: 24, paddingVertical: 10, gap: 8, borderRadius: 16 },
    icon: 28,
    text: 'titleMedium',
  },
} as const;

const COMPACT_BOX = { minHeight: 32, paddingHorizontal: 12, paddingVertical: 4, gap: 4 };

/** Whether several buttons share a narrow row. Their labels are smaller then, so that they don't break. */
export const AreButtonsTight = createContext(false);

const TIGHT = { box: { paddingHorizontal: 12, gap: 4 }, icon: 20, text: 'labelLarge' } as const;

const ROLES = {
  primary: ['primary', 'onPrimary', 'primaryContainer', 'onPrimaryContainer'],
  secondary: ['secondary', 'onSecondary', 'secondaryContainer', 'onSecondaryContainer'],
  tertiary: ['tertiary', 'onTertiary', 'tertiaryContainer', 'onTertiaryContainer'],
  success: ['success', 'onSuccess', 'successContainer', 'onSuccessContainer'],
  error: ['error', 'onError', 'errorContainer', 'onErrorContainer'],
} as const;

/** The colours of a role: the background and the text of a button. */
export function roleColors(colors: ThemeColors, variant: ButtonVariant, mode: ButtonMode) {
  const [role, onRole, container, onContainer] = ROLES[variant];
  if (mode === 'contained') return { fill: colors[role], content: colors[onRole] };
  if (mode === 'tonal') return { fill: colors[container], content: colors[onContainer] };
  return { fill: 'transparent', content: colors[role] };
}

type AppButtonProps = {
  children?: ReactNode;
  size?: ButtonSize;
  mode?: ButtonMode;
  variant?: ButtonVariant;
  icon?: ButtonIcon;
  iconPosition?: 'left' | 'right';
  roundedFull?: boolean;
  fullWidth?: boolean;
  compact?: boolean;
  /** Shows a spinner. Pass `disabled` too if a second press would do harm. */
  loading?: boolean;
  disabled?: boolean;
  /** Whether this button is the chosen one of a group. */
  chosen?: boolean;
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
  accessibilityLabel?: string;
  testID?: string;
};

export function AppButton({
  children,
  size = 'md',
  mode = 'text',
  variant = 'primary',
  icon,
  iconPosition = 'left',
  roundedFull = true,
  fullWidth = false,
  compact = false,
  loading: isLoading = false,
  disabled: isDisabled = false,
  chosen,
  onPress,
  style,
  textStyle,
  accessibilityLabel,
  testID,
}: AppButtonProps) {
  const { colors, kelvaro } = useTheme();
  const isTight = use(AreButtonsTight) && (size === 'md' || size === 'lg');
  const isInputEnabled = use(InputEnabled);
  const isHeld = use(AreButtonsHeld) && mode === 'contained';
  const loading = isLoading || isHeld;
  const disabled = isDisabled || isHeld;
  const { icon: iconSize, text } = isTight ? TIGHT : SIZES[size];
  const box = { ...SIZES[size].box, ...(isTight && TIGHT.box), ...(compact && COMPACT_BOX) };
  const role = roleColors(colors, variant, mode);
  const filled = mode === 'contained' || mode === 'tonal';
  const ownColor = StyleSheet.flatten(textStyle)?.color;
  const content = disabled ? colors.onSurfaceDisabled : (ownColor ?? role.content);
  const touchMargin = Math.max(0, (kelvaro.a11y.minTouch - box.minHeight) / 2);
  const outline = variant === 'error' ? colors.error : colors.outlineVariant;
  // Without an icon, a small spinner uses the button's margins, so that the button keeps its width.
  const spinnerAlone = loading && !icon;
  const spinnerRoom = { gap: 4, paddingHorizontal: Math.max(2, box.paddingHorizontal - iconSize / 2) };

  const iconSlot = loading ? (
    <Spinner size={spinnerAlone ? iconSize - 4 : iconSize} color={content as string} />
  ) : (
    <GlyphOrElement icon={icon as GlyphName | ReactElement} size={iconSize} color={content as string} />
  );

  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      accessibilityState={{ disabled, busy: loading, selected: chosen }}
      // An attribute for browsers that React Native's types lack.
      {...{ 'aria-pressed': chosen }}
      aria-busy={loading}
      disabled={disabled}
      onPress={() => isInputEnabled && onPress?.()}
      hitSlop={{ top: touchMargin, bottom: touchMargin }}
      testID={testID}
      style={[
        styles.row,
        box,
        spinnerAlone && spinnerRoom,
        roundedFull && { borderRadius: 9999 },
        fullWidth && styles.fill,
        { backgroundColor: filled && disabled ? colors.surfaceDisabled : role.fill },
        mode === 'outlined' && { borderWidth: 1, borderColor: disabled ? colors.surfaceDisabled : outline },
        style,
      ]}
    >
      {iconPosition === 'left' && iconSlot}
      <Text variant={text} style={[styles.label, size === 'xl' && styles.xlLabel, textStyle, { color: content }]}>
        {children}
      </Text>
      {iconPosition === 'right' && iconSlot}
    </Pressable>
  );
}

type KitButtonProps = Omit<KitProps, 'children' | 'icon' | 'onPress'>;

type ButtonProps = Partial<KitButtonProps> & {
  children?: ReactNode;
  icon?: ButtonIcon;
  onPress?: () => void;
  size?: ButtonSize;
  iconPosition?: 'start' | 'end';
  fullWidth?: boolean;
};

/** An `AppButton` with the props of React Native Paper's button, of which it ignores the styles. Prefer `AppButton`. */
export function Button({
  children,
  icon,
  size,
  iconPosition,
  fullWidth,
  mode,
  loading,
  disabled,
  onPress,
  accessibilityLabel,
}: ButtonProps) {
  return (
    <AppButton
      icon={icon}
      size={size}
      iconPosition={iconPosition === 'end' ? 'right' : 'left'}
      fullWidth={fullWidth}
      mode={mode === 'contained-tonal' ? 'tonal' : mode === 'elevated' ? 'contained' : mode}
      loading={loading}
      disabled={disabled}
      onPress={onPress && (() => onPress())}
      accessibilityLabel={accessibilityLabel}
    >
      {children}
    </AppButton>
  );
}

const styles = StyleSheet.create({
  row: { maxWidth: '100%', flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
  fill: { flex: 1 },
  label: { flexShrink: 1, textAlign: 'center' },
  xlLabel: { fontSize: 18 },
});
