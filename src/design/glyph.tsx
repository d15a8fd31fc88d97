import entypoFont from '@expo/vector-icons/build/vendor/react-native-vector-icons/Fonts/Entypo.ttf';
import featherFont from '@expo/vector-icons/build/vendor/react-native-vector-icons/Fonts/Feather.ttf';
import ionFont from '@expo/vector-icons/build/vendor/react-native-vector-icons/Fonts/Ionicons.ttf';
import materialFont from '@expo/vector-icons/build/vendor/react-native-vector-icons/Fonts/MaterialCommunityIcons.ttf';
import entypo from '@expo/vector-icons/build/vendor/react-native-vector-icons/glyphmaps/Entypo.json';
import feather from '@expo/vector-icons/build/vendor/react-native-vector-icons/glyphmaps/Feather.json';
import ion from '@expo/vector-icons/build/vendor/react-native-vector-icons/glyphmaps/Ionicons.json';
import material from '@expo/vector-icons/build/vendor/react-native-vector-icons/glyphmaps/MaterialCommunityIcons.json';
import type { ReactElement } from 'react';
import { type GlyphProps, useSign } from './use-sign';

export type GlyphName = keyof typeof material;
export type IonGlyphName = keyof typeof ion;

/** An icon of the Material Community Icons. Screen readers ignore it. */
export const Glyph = (sign: GlyphProps<GlyphName>) => useSign('material-community', materialFont, material, sign);

/** Like `Glyph`, for the other icon sets. */
export const IonGlyph = (sign: GlyphProps<IonGlyphName>) => useSign('ionicons', ionFont, ion, sign);
export const FeatherGlyph = (sign: GlyphProps<keyof typeof feather>) => useSign('feather', featherFont, feather, sign);
export const EntypoGlyph = (sign: GlyphProps<keyof typeof entypo>) => useSign('entypo', entypoFont, entypo, sign);

interface GlyphOrElementProps {
  icon: GlyphName | ReactElement | null | undefined;
  size: number;
  color: string;
}

/** Renders an icon by its name, at the given size and colour. An element stays as it is. */
export function GlyphOrElement({ icon, size, color }: GlyphOrElementProps) {
  if (!icon) return null;
  return typeof icon === 'string' ? <Glyph name={icon} size={size} color={color} /> : icon;
}
