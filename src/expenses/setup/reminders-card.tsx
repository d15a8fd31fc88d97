import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { counted } from '@/core/formats/text';
import { SurfaceCard } from '@/design/cards/surface-card';
import { Chip2 } from '@/design/texts/chip';
import { useTheme } from '@/design/theme/use-theme';
import { InsteadOfPart } from '@/pages/instead-of-data';
import type { PageQuery } from '@/pages/page';
import type { DueRecurringReminder } from '@/records/expense-setup';

const SHOWN = 4;

export function RemindersCard({ reminders }: { reminders: PageQuery<DueRecurringReminder[]> }) {
  const { colors } = useTheme();
  const { data } = reminders;
  return (
    <SurfaceCard>
      <View style={styles.heading}>
        <View style={styles.fill}>
          <Text variant="titleSmall" role="heading">
            Due in next 7 days
          </Text>
          {data ? (
            <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
              {data.length ? `${counted(data.length, 'template')} coming up` : 'Nothing due soon'}
            </Text>
          ) : null}
        </View>
        {data ? <Chip2 size="sm" themeColor="primaryContainer" label={String(data.length)} /> : null}
      </View>
      {data ? null : <InsteadOfPart query={reminders} failed="What is due could not be loaded." />}
      {data?.slice(0, SHOWN).map(({ id, title, next_due_date }) => (
        <Text key={id} variant="bodyMedium">
          {`• ${title} (${next_due_date})`}
        </Text>
      ))}
    </SurfaceCard>
  );
}

const styles = StyleSheet.create({
  heading: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  fill: { flex: 1, minWidth: 0 },
});
