import type { ReactElement } from 'react';
import { StyleSheet, View } from 'react-native';
import type { GlyphName } from '@/design/pictures/glyph';
import { AppButton, type ButtonMode, type ButtonSize, type ButtonVariant } from './button';

/** A button of a view that replaces a page or a list, such as "Try again". */
export interface StateAction {
  label: string;
  onPress?: () => void;
  mode?: ButtonMode;
  variant?: ButtonVariant;
  icon?: GlyphName | ReactElement;
  loading?: boolean;
  disabled?: boolean;
}

/** The main button of a window. */
export interface MainAction extends StateAction {
  /** Says what is missing. The text shows above the button, which is disabled. */
  lacks?: string | false;
}

interface StateActionsProps {
  action?: StateAction;
  secondaryAction?: StateAction;
  size?: ButtonSize;
  /** The main button's colour if the action sets none. */
  variant?: ButtonVariant;
}

/** The buttons of an empty or failed page. The main one is the last. */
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
