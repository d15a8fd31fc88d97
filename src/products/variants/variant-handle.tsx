/*
 * Draws a row's drag handle and offers the same move without a gesture. A finger drag is left to
 * the `Sortable.Handle` around the icon, while a screen reader's action goes through `onMove`. The
 * component keeps no order of its own: `place` has to come back changed from the parent after a
 * move.
 */
import { useState } from 'react';
import { type AccessibilityActionEvent, StyleSheet, View, type ViewStyle } from 'react-native';
import { useAnimatedReaction } from 'react-native-reanimated';
import Sortable, { useItemContext } from 'react-native-sortables';
import { scheduleOnRN } from 'react-native-worklets';
import { IonGlyph } from '@/design/pictures/glyph';
import { useTheme } from '@/design/theme/use-theme';

type VariantHandleProps = {
  label: string;
  /** The first is at 1. */
  place: number;
  /**
   * The highest place, so `place` runs from 1 to this. The ends aren't checked here: at place 1,
   * "increment" still calls `onMove(-1)`.
   */
  count: number;
  /** Moves the row by one place, for screen readers. */
  onMove: (by: -1 | 1) => void;
};

/** Drags a row to another place. Screen readers set it like a slider. */
export function VariantHandle({ label, place, count, onMove }: VariantHandleProps) {
  const { colors } = useTheme();
  // Needs a surrounding sortable item, whose context tells whether this row is being dragged.
  const { isActive } = useItemContext();
  const [isDragged, setIsDragged] = useState(false);
  useAnimatedReaction(
    () => isActive.value,
    (is, was) => {
      // The reaction runs on the UI thread, where React state can't be set directly. Comparing
      // first avoids a call when nothing changed.
      if (is !== was) scheduleOnRN(setIsDragged, is);
    },
  );
  return (
    <Sortable.Handle style={styles.place}>
      <View
        accessible
        role="slider"
        aria-label={`Place of ${label}`}
        aria-valuemin={1}
        aria-valuemax={count}
        aria-valuenow={place}
        aria-valuetext={`${place} of ${count}`}
        accessibilityActions={[
          { name: 'increment', label: 'Move up' },
          { name: 'decrement', label: 'Move down' },
        ]}
        onAccessibilityAction={({ nativeEvent }: AccessibilityActionEvent) =>
          onMove(nativeEvent.actionName === 'increment' ? -1 : 1)
        }
        style={[styles.handle, NO_SCROLLING]}
      >
        <IonGlyph name="reorder-three" size={24} color={isDragged ? colors.primary : colors.onSurfaceVariant} />
      </View>
    </Sortable.Handle>
  );
}

/** Keeps a browser from scrolling the page while a finger drags. */
const NO_SCROLLING = { touchAction: 'none', cursor: 'grab' } as unknown as ViewStyle;

const styles = StyleSheet.create({
  place: { alignSelf: 'stretch' },
  handle: {
    flexGrow: 1,
    width: 48,
    minHeight: 56,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
