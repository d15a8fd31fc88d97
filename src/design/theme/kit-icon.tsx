import { Glyph, type GlyphName } from '../glyph';

interface KitIconProps {
  name: GlyphName;
  size: number;
  color: string;
}

/** Replaces the icon package that React Native Paper looks for, so that its icons render like all others. */
export default ({ name, size, color }: KitIconProps) => <Glyph name={name} size={size} color={color} />;
