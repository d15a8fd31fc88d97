import { StyleSheet, View } from 'react-native';
import { toggled } from '@/core/formats/lists';
import { Chip } from '@/design/texts/chip';
import type { Responsibility } from '@/records/organization';

type ResponsibilityChipsProps = { items: Responsibility[]; selectedIds: number[]; onChange: (ids: number[]) => void };

/** Selects responsibilities. */
export const ResponsibilityChips = ({ items, selectedIds, onChange }: ResponsibilityChipsProps) => (
  <View style={styles.chips}>
    {items.map(({ id, name }) => {
      const isSelected = selectedIds.includes(id);
      return (
        <Chip
          key={id}
          size="lg"
          variant={isSelected ? 'primary' : 'default'}
          selected={isSelected}
          onPress={() => onChange(toggled(selectedIds, id))}
        >
          {name}
        </Chip>
      );
    })}
  </View>
);

const styles = StyleSheet.create({ chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } });
