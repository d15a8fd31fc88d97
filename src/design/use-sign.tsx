import { useSyncExternalStore } from 'react';
import { type ColorValue, Text } from 'react-native';
import { openIconFont } from '@/device/icon-fonts';

export interface GlyphProps<Name> {
  name: Name;
  size: number;
  color: ColorValue;
}

const fonts = new Map<string, ReturnType<typeof openIconFont>>();

function fontOf(family: string, file: number | string) {
  const opened = fonts.get(family) ?? openIconFont(family, file);
  fonts.set(family, opened);
  return opened;
}

/**
 * The sign of an icon set as a single text, for a component such as `Glyph` to return. Pages show dozens of signs, and
 * the sets' own components are three texts and drawn twice. The box keeps its place while the font loads. Among the
 * words of a text, it needs a `View` around it.
 */
export function useSign<Name extends string>(
  family: string,
  file: number | string,
  signs: Record<Name, number>,
  { name, size, color }: GlyphProps<Name>,
) {
  const { subscribe, isReady } = fontOf(family, file);
  const hasFont = useSyncExternalStore(subscribe, isReady);
  const sign: number | undefined = signs[name];
  const box = { width: size, height: size, fontSize: size, lineHeight: size };
  return (
    <Text
      aria-hidden
      selectable={false}
      allowFontScaling={false}
      style={{ ...box, textAlign: 'center', fontFamily: family, color }}
    >
      {hasFont && sign ? String.fromCodePoint(sign) : null}
    </Text>
  );
}
