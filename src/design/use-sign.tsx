import { useSyncExternalStore } from 'react';
import { type ColorValue, Text } from 'react-native';
import { type IconFont, openIconFont } from '@/device/icon-fonts';

interface IconSet<Name extends string> {
  glyphMap: Record<Name, number | string>;
  font: IconFont;
  getFontFamily: () => string;
}

export interface GlyphProps<Name> {
  name: Name;
  size: number;
  color: ColorValue;
}

const fonts = new Map<object, ReturnType<typeof openIconFont>>();

function fontOf({ font }: { font: IconFont }) {
  const opened = fonts.get(font) ?? openIconFont(font);
  fonts.set(font, opened);
  return opened;
}

/**
 * The sign of an icon set as a single text, for a component such as `Glyph` to return. Pages show dozens of signs, and
 * the sets' own components are three texts and drawn twice. The box keeps its place while the font loads. Among the
 * words of a text, it needs a `View` around it.
 */
export function useSign<Name extends string>(set: IconSet<Name>, { name, size, color }: GlyphProps<Name>) {
  const { subscribe, isReady } = fontOf(set);
  const hasFont = useSyncExternalStore(subscribe, isReady);
  const sign = set.glyphMap[name];
  const box = { width: size, height: size, fontSize: size, lineHeight: size };
  return (
    <Text
      aria-hidden
      selectable={false}
      allowFontScaling={false}
      style={{ ...box, textAlign: 'center', fontFamily: set.getFontFamily(), color }}
    >
      {hasFont ? (typeof sign === 'number' ? String.fromCodePoint(sign) : sign) : null}
    </Text>
  );
}
