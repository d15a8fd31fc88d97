/*
 * Draws a square icon button in the colours of the home page, with an optional count in its
 * corner. It fades slightly while it is pressed and leaves the action to `onPress`.
 */
import { Pressable, StyleSheet } from 'react-native';
import { IonGlyph, type IonGlyphName } from '@/design/pictures/glyph';
import { CountBadge } from '@/design/texts/count-badge';
import { useHomePalette } from './home-palette';

interface HeaderActionButtonProps {
  icon: IonGlyphName;
  /** For screen readers. */
  label: string;
  onPress: () => void;
  /**
   * Zero or a missing count shows no badge. 99 is shown as it is, and 100 becomes "99+".
   */
  badgeCount?: number;
}

export function HeaderActionButton({ icon, label, onPress, badgeCount }: HeaderActionButtonProps) {
  const { white, border, ink } = useHomePalette();
  return (
    <Pressable
      role="button"
      aria-label={label}
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        { backgroundColor: white, borderColor: border, opacity: pressed ? 0.84 : 1 },
      ]}
    >
      <IonGlyph name={icon} size={19} color={ink} />
      {badgeCount ? <CountBadge style={styles.badge}>{badgeCount > 99 ? '99+' : badgeCount}</CountBadge> : null}
    </Pressable>
  );
}

/**
 * The badge is placed absolutely, so it doesn't push the icon out of the centre.
 */
const styles = StyleSheet.create({
  button: { width: 42, height: 42, borderRadius: 14, borderWidth: 1, alignItems: 'center', justifyContent: 'center' },
  badge: { position: 'absolute', top: 6, right: 6 },
});
