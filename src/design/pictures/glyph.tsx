import Entypo from '@expo/vector-icons/Entypo';
import Feather from '@expo/vector-icons/Feather';
import Ionicons from '@expo/vector-icons/Ionicons';
import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons';
import { type ReactElement, useSyncExternalStore } from 'react';
import { type ColorValue, Platform, Text } from 'react-native';
import { createListeners } from '@/core/listeners';

interface IconSet {
  glyphMap: Record<string, number | string>;
  getFontFamily: () => string;
  font: Record<string, unknown>;
  loadFont: () => Promise<void>;
}

interface GlyphProps<Name> {
  name: Name;
  size: number;
  color: ColorValue;
}

/** Loads the font of an icon set. Before that, a phone would show its icons as empty boxes. */
function openFont({ font, loadFont }: IconSet) {
  const { subscribe, tell } = createListeners();
  let isReady = Platform.OS === 'web';
  if (isReady) {
    // A browser fetches a font when a text needs it. `loadFont` would also wait for it, which slows down the start.
    for (const [family, file] of Object.entries(font)) document.fonts.add(new FontFace(family, `url("${file}")`));
  } else {
    loadFont()
      .then(() => {
        isReady = true;
        tell();
      })
      .catch((error) => console.error('[icons] A font could not be loaded:', error));
  }
  return { subscribe, isReady: () => isReady };
}

const fonts = new Map<IconSet, ReturnType<typeof openFont>>();

/**
 * Renders an icon as a single text. Pages have dozens of icons, and the library's own component needs three texts and
 * two renders for each. The box keeps its size while the font loads. Inside a text, it needs a `View` around it.
 */
function useGlyph<Name extends string>(set: IconSet, { name, size, color }: GlyphProps<Name>) {
  const font = fonts.get(set) ?? openFont(set);
  fonts.set(set, font);
  const isReady = useSyncExternalStore(font.subscribe, font.isReady);
  const sign = set.glyphMap[name];
  const box = { width: size, height: size, fontSize: size, lineHeight: size };
  return (
    <Text
      aria-hidden
      selectable={false}
      allowFontScaling={false}
      style={{ ...box, textAlign: 'center', fontFamily: set.getFontFamily(), color }}
    >
      {isReady && sign ? String.fromCodePoint(Number(sign)) : null}
    </Text>
  );
}

export type GlyphName = keyof typeof MaterialCommunityIcons.glyphMap;
export type IonGlyphName = keyof typeof Ionicons.glyphMap;

/** An icon of the Material Community Icons. Screen readers ignore it. */
export const Glyph = (glyph: GlyphProps<GlyphName>) => useGlyph(MaterialCommunityIcons, glyph);

/** Like `Glyph`, for the other icon sets. */
export const IonGlyph = (glyph: GlyphProps<IonGlyphName>) => useGlyph(Ionicons, glyph);
export const FeatherGlyph = (glyph: GlyphProps<keyof typeof Feather.glyphMap>) => useGlyph(Feather, glyph);
export const EntypoGlyph = (glyph: GlyphProps<keyof typeof Entypo.glyphMap>) => useGlyph(Entypo, glyph);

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
