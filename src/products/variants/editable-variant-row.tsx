import { StyleSheet } from 'react-native';
import { Text } from 'react-native-paper';
import { useAppSettings } from '@/core/display-settings';
import { capitalizeStr } from '@/core/formats/text';
import { IconButton } from '@/design/buttons/icon-button';
import { Touchable } from '@/design/buttons/touchable';
import { AppSurface } from '@/design/cards/surface';
import { useTheme } from '@/design/theme/use-theme';
import type { Variant } from '@/records/variant';
import { VariantHandle } from './variant-handle';

type EditableVariantRowProps = {
  variant: Variant;
  label: string;
  place: number;
  count: number;
  onMove: (by: -1 | 1) => void;
  onEdit: () => void;
  onArchive: () => void;
};

/** A variant in the list of its product: dragged by its handle, changed by a tap. */
export function EditableVariantRow({
  variant,
  label,
  place,
  count,
  onMove,
  onEdit,
  onArchive,
}: EditableVariantRowProps) {
  const { colors } = useTheme();
  const { formatPrice } = useAppSettings();
  const { price, quantity, condition } = variant;
  const quiet = { color: colors.onSurfaceVariant };
  return (
    <AppSurface padding={0} style={styles.row}>
      <VariantHandle label={label} place={place} count={count} onMove={onMove} />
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

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  texts: { flex: 1, minWidth: 0, paddingVertical: 12 },
});
