/*
 * Puts rows on a padded surface, below a compact heading that is drawn only if there is a title.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { AppSurface } from '@/design/cards/surface';
import { AppSectionHeader, type AppSectionHeaderProps } from '@/design/texts/section-header';

/**
 * `compact` is fixed by the section, and a caller's value would override it in the spread.
 */
interface ListSectionProps extends Omit<AppSectionHeaderProps, 'compact'> {
  children?: ReactNode;
  headerStyle?: StyleProp<ViewStyle>;
  surfaceStyle?: StyleProp<ViewStyle>;
}

/** A card of rows, with its heading. */
export function ListSection({ children, headerStyle, surfaceStyle, style, ...header }: ListSectionProps) {
  // Without a title, `headerStyle` and the other heading props have no effect, and the surface is
  // the only child, so the column adds no gap above it.
  return (
    <View style={[styles.column, style]}>
      {header.title ? <AppSectionHeader compact {...header} style={headerStyle} /> : null}
      <AppSurface padding={{ horizontal: 16 }} style={surfaceStyle}>
        {children}
      </AppSurface>
    </View>
  );
}

const styles = StyleSheet.create({ column: { gap: 8 } });
