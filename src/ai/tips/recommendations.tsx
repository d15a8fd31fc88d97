import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { capitalizeStr } from '@/core/formats/text';
import { useDecisions } from '@/core/use-decisions';
import { useWriteReport } from '@/core/use-reported-write';
import { AppButton } from '@/design/buttons/button';
import { AppSurface } from '@/design/cards/surface';
import { EmptyState } from '@/design/states/empty-message';
import { readColor } from '@/design/theme/tones';
import { useTheme } from '@/design/theme/use-theme';
import type { AIRecommendation } from '@/records/assistant';
import { useUpdateAIRecommendation } from '../queries';

export function Recommendations({ orgId, shown }: { orgId: number; shown: AIRecommendation[] }) {
  const { colors } = useTheme();
  const { mutateAsync } = useUpdateAIRecommendation(orgId);
  const report = useWriteReport();
  const deciding = useDecisions(shown, ({ id }: AIRecommendation, status: 'dismissed') =>
    report(() => mutateAsync({ recommendationId: id, status }), {
      failed: { title: 'Could not dismiss', message: 'Try again.' },
    }),
  );
  if (!shown.length) return <EmptyState message="No open recommendations right now." />;
  return shown.map((recommendation) => {
    const { id, title, body, domain, severity } = recommendation;
    const { isBusy, running, decide } = deciding(recommendation);
    const backgroundColor = readColor(colors, `${severity}Container`, colors.surface);
    const color = readColor(colors, `on${capitalizeStr(severity)}Container`, colors.onSurface);
    return (
      <AppSurface key={id} gap={4} style={{ backgroundColor }}>
        <Text variant="titleSmall" style={{ color }}>
          {title}
        </Text>
        <Text variant="labelMedium" style={{ color }}>
          {`${capitalizeStr(domain)} · ${capitalizeStr(severity)}`}
        </Text>
        <Text variant="bodyMedium" style={{ color }}>
          {body}
        </Text>
        <View style={styles.end}>
          <AppButton
            size="sm"
            mode="text"
            textStyle={{ color }}
            loading={running !== undefined}
            disabled={isBusy}
            accessibilityLabel={`Dismiss ${title}`}
            onPress={() => decide('dismissed')}
          >
            Dismiss
          </AppButton>
        </View>
      </AppSurface>
    );
  });
}

const styles = StyleSheet.create({ end: { alignItems: 'flex-end' } });
