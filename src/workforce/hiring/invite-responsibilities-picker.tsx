import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useSiteContext } from '@/core/workspace/site-context';
import { Chip } from '@/design/chip';
import { useOrgResponsibilities } from '@/organizations/queries';

type PickerProps = { selectedIds: number[]; onChange: (ids: number[]) => void };

/** The duties that come with a job, where the organization has any. */
export function InviteResponsibilitiesPicker({ selectedIds, onChange }: PickerProps) {
  const responsibilities = useOrgResponsibilities(useSiteContext().orgId ?? 0).data ?? [];
  if (!responsibilities.length) return null;
  return (
    <View style={styles.column}>
      <Text variant="titleSmall">Responsibilities (optional)</Text>
      <View style={styles.chips}>
        {responsibilities.map(({ id, name }) => {
          const isSelected = selectedIds.includes(id);
          const others = selectedIds.filter((other) => other !== id);
          return (
            <Chip
              key={id}
              size="lg"
              selected={isSelected}
              onPress={() => onChange(isSelected ? others : [...others, id])}
            >
              {name}
            </Chip>
          );
        })}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 8 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
