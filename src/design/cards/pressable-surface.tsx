import { StyleSheet } from 'react-native';
import { Touchable } from '@/design/buttons/touchable';
import { AppSurface, type AppSurfaceProps } from './surface';

type PressableSurfaceProps = Omit<AppSurfaceProps, 'padding' | 'gap'> & { gap?: number; onPress: () => void };

/** A card that can be pressed as a whole. */
export const PressableSurface = ({ gap = 0, onPress, children, ...surface }: PressableSurfaceProps) => (
  <AppSurface padding={0} {...surface}>
    <Touchable onPress={onPress} style={[styles.content, { gap }]}>
      {children}
    </Touchable>
  </AppSurface>
);

const styles = StyleSheet.create({ content: { padding: 16 } });
