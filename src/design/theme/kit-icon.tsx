import { Glyph, type GlyphName } from '../glyph';

interface KitIconProps {
  name: GlyphName;
  size: number;
  color: string;
}

/** The kit looks for its icons in a package; the bundler gives it this, so that its signs are drawn like all others. */
export default ({ name, size, color }: KitIconProps) => <Glyph name={name} size={size} color={color} />;
