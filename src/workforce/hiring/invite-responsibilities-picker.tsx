import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useSiteContext } from '@/core/workspace/site-context';
import { useOrgResponsibilities } from '@/organizations/queries';
import { ResponsibilityChips } from '../responsibilities/responsibility-chips';

type PickerProps = { selectedIds: number[]; onChange: (ids: number[]) => void };

/** The duties that come with a job, where the organization has any. */
export function InviteResponsibilitiesPicker({ selectedIds, onChange }: PickerProps) {
  const responsibilities = useOrgResponsibilities(useSiteContext().orgId ?? 0).data ?? [];
  if (!responsibilities.length) return null;
  return (
    <View style={styles.column}>
      <Text variant="titleSmall">Responsibilities (optional)</Text>
      <ResponsibilityChips items={responsibilities} selectedIds={selectedIds} onChange={onChange} />
    </View>
  );
}

const styles = StyleSheet.create({ column: { gap: 8 } });
