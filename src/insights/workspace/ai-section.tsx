import { useRouter } from 'expo-router';
import { Text } from 'react-native-paper';
import { FocusCards } from '@/ai/focus-cards';
import { APP_ROUTES, routeHref } from '@/core/routes/app-routes';
import { AppButton } from '@/design/buttons/button';
import { AppSurface } from '@/design/cards/surface';
import { AppSectionHeader } from '@/design/texts/section-header';
import type { AIRecommendation } from '@/records/assistant';
import type { InsightScope } from '@/records/insights';

type AISectionProps = { recommendations: AIRecommendation[]; scope: InsightScope };

/** The way to the assistant, with its suggestions. */
export function AISection({ recommendations, scope }: AISectionProps) {
  const router = useRouter();
  const cards = recommendations.map(({ code, title, body, severity, domain }) => ({
    code,
    title,
    detail: body,
    severity,
    domain,
  }));
  return (
    <>
      <AppSurface gap={12}>
        <AppSectionHeader title="Ask Kelvaro" />
        <Text variant="bodyMedium">
          Ask for an explanation, summary, investigation, or recommendation using only this authorized Insights scope.
        </Text>
        <AppButton mode="contained" onPress={() => router.push(routeHref(APP_ROUTES.orgManagerAi, { scope }))}>
          Ask Kelvaro
        </AppButton>
      </AppSurface>
      <FocusCards
        title="Suggested actions"
        subtitle="Deterministic Insights signals Kelvaro AI can explain."
        cards={cards}
        enableAskAi
        aiScope={scope}
      />
    </>
  );
}
