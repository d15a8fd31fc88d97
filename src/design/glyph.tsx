import Entypo from '@expo/vector-icons/Entypo';
import Feather from '@expo/vector-icons/Feather';
import Ionicons from '@expo/vector-icons/Ionicons';
import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons';
import type { ReactElement } from 'react';
import { type GlyphProps, useSign } from './use-sign';

export type GlyphName = keyof typeof MaterialCommunityIcons.glyphMap;
export type IonGlyphName = keyof typeof Ionicons.glyphMap;

/** A sign of the Material Community Icons. It only decorates: screen readers pass it by. */
export const Glyph = (sign: GlyphProps<GlyphName>) => useSign(MaterialCommunityIcons, sign);

/** The same for the other sets. */
export const IonGlyph = (sign: GlyphProps<IonGlyphName>) => useSign(Ionicons, sign);
export const FeatherGlyph = (sign: GlyphProps<keyof typeof Feather.glyphMap>) => useSign(Feather, sign);
export const EntypoGlyph = (sign: GlyphProps<keyof typeof Entypo.glyphMap>) => useSign(Entypo, sign);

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
