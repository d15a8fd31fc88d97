/*
 * Shows one variant with its quantity, cost price and actions, and holds no state. Touching the
 * handle, tapping the texts and pressing the archive button each call their own callback, so the
 * parent runs the drag and passes `isDragged` back to highlight the row.
 */
import { StyleSheet, type ViewStyle } from 'react-native';
import { Text } from 'react-native-paper';
import { useAppSettings } from '@/core/display-settings';
import { capitalizeStr } from '@/core/formats/text';
import { IonGlyph } from '@/design/glyph';
import { IconButton } from '@/design/icon-button';
import { AppSurface } from '@/design/surface';
import { useTheme } from '@/design/theme/use-theme';
import { Touchable } from '@/design/touchable';
import type { Variant } from '@/records/variant';

type VariantRowProps = {
  variant: Variant;
  quantity: number;
  /** What tells it from the others. */
  label: string;
  /**
   * Only changes the look: the surface is raised and the handle takes the primary colour.
   */
  isDragged: boolean;
  /**
   * Runs as soon as the handle is pressed, not on release, so a touch that never moves calls it
   * too.
   */
  onDrag: () => void;
  onEdit: () => void;
  /**
   * Called directly by the press. A question to the user beforehand would be up to the parent.
   */
  onArchive: () => void;
};

/** A variant in the list of its product: dragged by its handle, changed by a tap. */
export function VariantRow({ variant, quantity, label, isDragged, onDrag, onEdit, onArchive }: VariantRowProps) {
  const { colors } = useTheme();
  const { formatPrice } = useAppSettings();
  // Every condition except "new" gets the line "Condition: Used"; a new variant has no such line.
  const { price, condition } = variant;
  const quiet = { color: colors.textSecondary };
  return (
    <AppSurface padding={0} elevated={isDragged} style={styles.row}>
      <Touchable accessibilityLabel={`Move ${label}`} onPressIn={onDrag} style={[styles.handle, NO_SCROLLING]}>
        <IonGlyph name="reorder-three" size={24} color={isDragged ? colors.primary : colors.textSecondary} />
      </Touchable>
      <Touchable onPress={onEdit} style={styles.texts}>
        <Text variant="titleSmall">{capitalizeStr(label)}</Text>
        <Text variant="bodyMedium" style={quiet}>
          {`Quantity: ${quantity}  •  Cost price: ${formatPrice(price.cost)}`}
        </Text>
        {condition === 'new' ? null : (
          <Text variant="bodyMedium" style={quiet}>
            Condition: Used
          </Text>
        )}
      </Touchable>
      <IconButton
        icon="archive-outline"
        iconColor={colors.error}
        accessibilityLabel={`Archive ${label}`}
        onPress={onArchive}
      />
    </AppSurface>
  );
}

/** A browser would take a finger that moves for one that scrolls. */
const NO_SCROLLING = { touchAction: 'none' } as ViewStyle;

/**
 * `alignSelf` overrides the row's centring, so the handle can be grabbed over the row's full
 * height. The texts take the width that the handle and the archive button leave.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', marginHorizontal: 16, marginBottom: 12 },
  handle: { width: 48, minHeight: 56, alignItems: 'center', justifyContent: 'center', alignSelf: 'stretch' },
  texts: { flex: 1, minWidth: 0, paddingVertical: 12 },
});
