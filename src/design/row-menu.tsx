/*
 * Puts a button with three dots at the end of a row and opens a dropdown menu from it. The open
 * state lives here, while the caller supplies the entries as `children`. The button is the menu's
 * anchor, so the menu is placed by it.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { Spinner } from '@/design/spinner';
import { DropdownMenu } from './dropdown-menu';
import { Glyph } from './glyph';
import { useTheme } from './theme/use-theme';
import { Touchable } from './touchable';
import { useBoolean } from './use-boolean';

interface RowMenuProps {
  /** What the row is about. */
  name: string;
  /**
   * Disables the button and swaps the dots for a spinner of the same size, so the row does not
   * shift. A menu that is already open stays open.
   */
  isBusy?: boolean;
  minWidth?: number;
  children: ReactNode;
}

/** The three dots at the end of a row, with what can be done to it. */
export function RowMenu({ name, isBusy = false, minWidth, children }: RowMenuProps) {
  const { colors } = useTheme();
  const menu = useBoolean();
  return (
    <DropdownMenu
      visible={menu.value}
      onDismiss={menu.onFalse}
      align="right"
      minWidth={minWidth}
      anchor={
        <Touchable aria-label={`Actions for ${name}`} disabled={isBusy} onPress={menu.onTrue} style={styles.button}>
          {isBusy ? (
            <Spinner size={24} color={colors.onSurfaceVariant} />
          ) : (
            <Glyph name="dots-vertical" size={24} color={colors.onSurfaceVariant} />
          )}
        </Touchable>
      }
    >
      {children}
    </DropdownMenu>
  );
}

/**
 * A circle of 44 around a sign of 24 leaves 10 points on each side as touch area.
 */
const styles = StyleSheet.create({
  button: { width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
});
