/*
 * Stacks a compact section heading over a surface that holds the rows. The section keeps the props
 * it needs for its own layout and hands the remaining ones to the heading.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { AppSectionHeader, type AppSectionHeaderProps } from '@/design/section-header';
import { AppSurface } from '@/design/surface';

/**
 * `compact` is left out because the heading's props are spread after it, so a caller's value would
 * win.
 */
interface ListSectionProps extends Omit<AppSectionHeaderProps, 'compact'> {
  children?: ReactNode;
  headerStyle?: StyleProp<ViewStyle>;
  surfaceStyle?: StyleProp<ViewStyle>;
}

/** A titled card of rows. */
export function ListSection({ children, headerStyle, surfaceStyle, style, ...header }: ListSectionProps) {
  return (
    <View style={[styles.column, style]}>
      <AppSectionHeader compact {...header} style={headerStyle} />
      <AppSurface padding={{ horizontal: 16 }} style={surfaceStyle}>
        {children}
      </AppSurface>
    </View>
  );
}

const styles = StyleSheet.create({ column: { gap: 8 } });
