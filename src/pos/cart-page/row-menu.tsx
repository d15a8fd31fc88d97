import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { DropdownMenu } from '@/design/dropdown-menu';
import { Glyph } from '@/design/glyph';
import { useTheme } from '@/design/theme/use-theme';
import { Touchable } from '@/design/touchable';
import { useBoolean } from '@/design/use-boolean';

/** The three dots at the end of a row, with what can be done to it. */
export function RowMenu({ name, children }: { name: string; children: ReactNode }) {
  const { colors } = useTheme();
  const menu = useBoolean();
  return (
    <DropdownMenu
      visible={menu.value}
      onDismiss={menu.onFalse}
      align="right"
      anchor={
        <Touchable aria-label={`Actions for ${name}`} onPress={menu.onTrue} style={styles.button}>
          <Glyph name="dots-vertical" size={24} color={colors.onSurfaceVariant} />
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
