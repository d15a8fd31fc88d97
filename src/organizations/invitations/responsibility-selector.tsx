import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { toggled } from '@/core/formats/lists';
import { Touchable } from '@/design/buttons/touchable';
import { AppSurface } from '@/design/cards/surface';
import { Chip } from '@/design/texts/chip';
import { useTheme } from '@/design/theme/use-theme';
import type { Responsibility } from '@/records/organization';

interface ResponsibilitySelectorProps {
  items: Responsibility[];
  selectedIds: number[];
  onChange: (ids: number[]) => void;
  emptyLabel: string;
}

/** Selects the responsibilities of a member. */
export function ResponsibilitySelector({ items, selectedIds, onChange, emptyLabel }: ResponsibilitySelectorProps) {
  const { colors } = useTheme();
  const quiet = { color: colors.onSurfaceVariant };
  if (!items.length) {
    return (
      <Text variant="bodyMedium" style={quiet}>
        {emptyLabel}
      </Text>
    );
  }
  return (
    <View style={styles.column}>
      {items.map(({ id, name, description }) => {
        const isSelected = selectedIds.includes(id);
        return (
          <AppSurface key={id} padding={0} elevated={isSelected}>
            <Touchable
              role="checkbox"
              aria-checked={isSelected}
              accessibilityLabel={name}
              onPress={() => onChange(toggled(selectedIds, id))}
              style={styles.card}
            >
              <View style={styles.texts}>
                <Text variant="titleSmall">{name}</Text>
                {description ? (
                  <Text variant="bodySmall" style={quiet}>
                    {description}
                  </Text>
                ) : null}
              </View>
              <Chip size="lg" variant={isSelected ? 'primary' : 'default'} selected={isSelected}>
                {isSelected ? 'Selected' : 'Select'}
              </Chip>
            </Touchable>
          </AppSurface>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 8 },
  card: { flexDirection: 'row', alignItems: 'center', gap: 12, padding: 12 },
  texts: { flex: 1, gap: 4 },
});
