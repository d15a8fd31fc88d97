import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { useResettableState } from '@/core/use-resettable-state';
import { Touchable } from '@/design/buttons/touchable';
import { Glyph } from '@/design/pictures/glyph';
import { Spinner } from '@/design/states/spinner';
import { useTheme } from '@/design/theme/use-theme';
import { DropdownMenu } from './dropdown-menu';

interface RowMenuProps {
  /** The name of the row's item. */
  name: string;
  isBusy?: boolean;
  minWidth?: number;
  children: ReactNode;
}

/** The three dots at the end of a row, with the actions for it. */
export function RowMenu({ name, isBusy = false, minWidth, children }: RowMenuProps) {
  const { colors } = useTheme();
  // A list reuses rows for other items. An open menu must not move to the next item.
  const [isOpen, setIsOpen] = useResettableState(false, name);
  return (
    <DropdownMenu
      visible={isOpen}
      onDismiss={() => setIsOpen(false)}
      align="right"
      minWidth={minWidth}
      anchor={
        <Touchable
          aria-label={`Actions for ${name}`}
          disabled={isBusy}
          onPress={() => setIsOpen(true)}
          style={styles.button}
        >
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

const styles = StyleSheet.create({
  button: { width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
});
