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
 * Renders an icon as a single text, for components such as `Glyph`. Pages have dozens of icons, and the icon library
 * needs three texts and two renders for each. The box keeps its size while the font loads. Inside a text, it needs a
 * `View` around it.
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
