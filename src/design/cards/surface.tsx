import { StyleSheet, View, type ViewProps } from 'react-native';
import { useTheme } from '@/design/theme/use-theme';

interface PaddingSides {
  horizontal?: number;
  vertical?: number;
  left?: number;
  right?: number;
  top?: number;
  bottom?: number;
}

/** A number for all sides, or an object with some sides. */
export type SurfacePadding = number | PaddingSides;

export interface AppSurfaceProps extends ViewProps {
  padding?: SurfacePadding;
  /** Space between the children. */
  gap?: number;
  radius?: number;
  bordered?: boolean;
  elevated?: boolean;
}

function paddingStyle(padding: SurfacePadding) {
  if (typeof padding === 'number') return { padding };
  const { horizontal, vertical, left, right, top, bottom } = padding;
  return {
    paddingLeft: horizontal ?? left,
    paddingRight: horizontal ?? right,
    paddingTop: vertical ?? top,
    paddingBottom: vertical ?? bottom,
  };
}

/** The app's plain card. A card with a heading is a `ListSection`, one that can be pressed a `PressableSurface`. */
export function AppSurface(props: AppSurfaceProps) {
  const { padding, gap = 0, radius, bordered = true, elevated = false, style, ...rest } = props;
  const { colors, kelvaro } = useTheme();
  const { shadowOffset, shadowOpacity, shadowRadius } = kelvaro.elevation.card;
  const shadow = `0px ${shadowOffset.height}px ${shadowRadius}px rgba(0,0,0,${shadowOpacity})`;
  return (
    <View
      style={[
        styles.clip,
        elevated && { boxShadow: shadow },
        paddingStyle(padding ?? kelvaro.spacing[4]),
        {
          gap,
          borderRadius: radius ?? kelvaro.radius.card,
          backgroundColor: colors.surface,
          borderColor: colors.outlineVariant,
          borderWidth: bordered ? StyleSheet.hairlineWidth : 0,
        },
        style,
      ]}
      {...rest}
    />
  );
}

const styles = StyleSheet.create({ clip: { overflow: 'hidden' } });
