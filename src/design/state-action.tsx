import type { ReactElement } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppButton, type ButtonMode, type ButtonSize, type ButtonVariant } from '@/design/button';
import type { GlyphName } from '@/design/glyph';

/** One button of a state view or an action sheet. */
export interface StateAction {
  label: string;
  onPress?: () => void;
  mode?: ButtonMode;
  variant?: ButtonVariant;
  icon?: GlyphName | ReactElement;
  loading?: boolean;
  disabled?: boolean;
}

/** What a window is for. */
export interface MainAction extends StateAction {
  /** What is missing yet: it stands above the button, which takes no press then. */
  lacks?: string | false;
  /** What stands above it. Once something else does, it is read before the next press. */
  reads?: string;
}

interface StateActionsProps {
  action?: StateAction;
  secondaryAction?: StateAction;
  size?: ButtonSize;
  /** The main button's colour when the record names none. */
  variant?: ButtonVariant;
}

/** The buttons under an empty or a failed place: the main one stands last. */
export function StateActions({ action, secondaryAction, size, variant = 'primary' }: StateActionsProps) {
  if (!action && !secondaryAction) return null;
  return (
    <View style={styles.row}>
      {secondaryAction ? <ActionButton size={size} mode="outlined" variant="secondary" {...secondaryAction} /> : null}
      {action ? <ActionButton size={size} mode="contained" variant={variant} {...action} /> : null}
    </View>
  );
}

function ActionButton({ label, ...button }: StateAction & { size?: ButtonSize }) {
  return (
    <AppButton fullWidth accessibilityLabel={label} {...button}>
      {label}
    </AppButton>
  );
}

const styles = StyleSheet.create({ row: { flexDirection: 'row', alignSelf: 'stretch', gap: 12 } });
