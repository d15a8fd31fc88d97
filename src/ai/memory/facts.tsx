import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useDecisions } from '@/core/use-decisions';
import { useGrowingList } from '@/core/use-growing-list';
import { useWriteReport } from '@/core/use-reported-write';
import { AppButton } from '@/design/buttons/button';
import { AppSurface } from '@/design/cards/surface';
import { useTheme } from '@/design/theme/use-theme';
import type { AIMemoryFact } from '@/records/assistant';
import { useUpdateAIMemoryFact } from '../queries';

type FactsProps = { orgId: number; facts: AIMemoryFact[]; mayTeach: boolean };

/** Only facts added by users can be deactivated. */
export function Facts({ orgId, facts, mayTeach }: FactsProps) {
  const { colors } = useTheme();
  const { mutateAsync } = useUpdateAIMemoryFact(orgId);
  const report = useWriteReport();
  const deciding = useDecisions(facts, ({ id }: AIMemoryFact, _: 'deactivate') =>
    report(() => mutateAsync({ factId: id, payload: { active: false } }), {
      failed: { title: 'Could not deactivate', message: 'Try again.' },
    }),
  );
  return useGrowingList(facts).map((fact) => {
    const { id, category, source, statement } = fact;
    const { isBusy, running, decide } = deciding(fact);
    return (
      <AppSurface key={id} gap={4}>
        <Text variant="labelMedium" style={{ color: colors.onSurfaceVariant }}>{`${category} · ${source}`}</Text>
        <Text variant="bodyMedium">{statement}</Text>
        {source === 'user' && mayTeach ? (
          <View style={styles.end}>
            <AppButton
              size="sm"
              loading={running !== undefined}
              disabled={isBusy}
              accessibilityLabel={`Deactivate ${statement}`}
              onPress={() => decide('deactivate')}
            >
              Deactivate
            </AppButton>
          </View>
        ) : null}
      </AppSurface>
    );
  });
}

const styles = StyleSheet.create({ end: { alignItems: 'flex-end' } });
