import Ionicons from '@expo/vector-icons/Ionicons';
import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons';
import type { ComponentProps, ReactElement } from 'react';
import { View } from 'react-native';

export type GlyphName = ComponentProps<typeof MaterialCommunityIcons>['name'];
export type IonGlyphName = ComponentProps<typeof Ionicons>['name'];

interface GlyphProps<Name> {
  name: Name;
  size: number;
  color: string;
}

/** The icon sets draw nothing until their font has loaded; the box holds the place, so nothing moves when they do. */
const place = (size: number) => ({ width: size, height: size });
const sign = (size: number) => ({ lineHeight: size, textAlign: 'center' as const });

/** A sign of the Material Community Icons. It only decorates: screen readers pass it by. */
export function Glyph({ name, size, color }: GlyphProps<GlyphName>) {
  return (
    <View aria-hidden style={place(size)}>
      <MaterialCommunityIcons name={name} size={size} color={color} style={sign(size)} />
    </View>
  );
}

/** The same for the Ionicons. */
export function IonGlyph({ name, size, color }: GlyphProps<IonGlyphName>) {
  return (
    <View aria-hidden style={place(size)}>
      <Ionicons name={name} size={size} color={color} style={sign(size)} />
    </View>
  );
}

interface GlyphOrElementProps {
  icon: GlyphName | ReactElement | null | undefined;
  size: number;
  color: string;
}

/** A glyph name is drawn at the size and colour asked for, an element just as it is. */
export function GlyphOrElement({ icon, size, color }: GlyphOrElementProps) {
  if (!icon) return null;
  return typeof icon === 'string' ? <Glyph name={icon} size={size} color={color} /> : icon;
}
