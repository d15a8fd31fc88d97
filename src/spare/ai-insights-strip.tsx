import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { buildRecommendationPrompt, openAiChatWithPrompt } from '@/ai/pending-prompt';
import { useAIRecommendations } from '@/ai/queries';
import { usePermissions } from '@/core/permissions/use-permissions';
import { useSiteContext } from '@/core/session/site-context';
import { useWhyNoData } from '@/core/why-no-data';
import { Touchable } from '@/design/buttons/touchable';
import { PressableSurface } from '@/design/cards/pressable-surface';
import { AppSurface } from '@/design/cards/surface';
import { Spinner } from '@/design/states/spinner';
import { SectionTitle } from '@/design/texts/section-title';
import { useTheme } from '@/design/theme/use-theme';

interface AIInsightsStripProps {
  title?: string;
  subtitle?: string;
  /** Shows only recommendations for this part of the business, such as "inventory". */
  domain?: string;
  limit?: number;
}

/** The assistant's recommendations, for users who may ask it. */
export function AIInsightsStrip(props: AIInsightsStripProps) {
  const { title = 'AI Insights', subtitle = 'Why it matters and what to do next.', domain, limit = 4 } = props;
  const { colors } = useTheme();
  const orgId = useSiteContext().orgId ?? 0;
  const mayAsk = usePermissions().can('use_ai_chat');
  const open = useAIRecommendations(orgId, { status: 'open', refresh: true }, mayAsk);
  const isWaiting = useWhyNoData(open) === 'loading' && !open.data;
  if (!mayAsk) return null;
  const shown = open.data?.filter((item) => !domain || item.domain === domain).slice(0, limit) ?? [];
  return (
    <View style={styles.block}>
      <SectionTitle title={title} subtitle={subtitle} />
      {isWaiting ? <Spinner accessibilityLabel="Loading" /> : null}
      {shown.map((item) => (
        <AppSurface key={item.id} padding={0} style={{ backgroundColor: colors.primaryContainer }}>
          <Touchable
            aria-label={`Ask AI about ${item.title}`}
            onPress={() => openAiChatWithPrompt(buildRecommendationPrompt(item), { focus: item.code })}
            style={styles.card}
          >
            <Text variant="titleSmall" style={{ color: colors.onPrimaryContainer }}>
              {item.title}
            </Text>
            <Text variant="bodySmall" numberOfLines={3} style={{ color: colors.onPrimaryContainer }}>
              {item.body}
            </Text>
          </Touchable>
        </AppSurface>
      ))}
      {isWaiting || shown.length ? null : (
        <PressableSurface onPress={() => openAiChatWithPrompt('')}>
          <Text variant="bodyMedium">Ask the AI assistant about sales, stock, or expenses.</Text>
        </PressableSurface>
      )}
    </View>
  );
}

const styles = StyleSheet.create({ block: { gap: 12 }, card: { gap: 4, padding: 16 } });
