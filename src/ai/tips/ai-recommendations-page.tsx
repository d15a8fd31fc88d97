import { StyleSheet, View } from 'react-native';
import { usePermissions } from '@/core/permissions/use-permissions';
import { useSiteContext } from '@/core/session/site-context';
import { useSingleAction } from '@/core/use-single-action';
import { AppScrollScreen } from '@/design/page/screen';
import { ForbiddenState } from '@/design/states/state-view';
import { SectionTitle } from '@/design/texts/section-title';
import { InsteadOfPart } from '@/pages/instead-of-data';
import { Page, pullToRefresh, refreshOf } from '@/pages/page';
import type { AIRecommendation } from '@/records/assistant';
import { useAIRecommendations, useAIWorkflows, useRefreshAIRecommendations } from '../queries';
import { Drafts } from './drafts';
import { Recommendations } from './recommendations';

/** The assistant's recommendations for this store, and the orders it proposes. */
export function AIRecommendationsPage() {
  const { orgId: current, storeId } = useSiteContext();
  const orgId = current ?? 0;
  const { can } = usePermissions();
  const canHere = (right: Parameters<typeof can>[0]) => can(right, storeId);
  const sees: Partial<Record<AIRecommendation['domain'], boolean>> = {
    inventory: canHere('view_insights_operations'),
    expense: canHere('view_insights_expenses'),
  };
  const isAllowed = canHere('use_ai_chat') && canHere('view_insights') && Boolean(sees.inventory || sees.expense);
  const handlesDrafts = isAllowed && Boolean(sees.inventory) && canHere('create_purchase_orders');

  const recommendations = useAIRecommendations(orgId, { status: 'open', store_id: storeId }, isAllowed);
  const drafts = useAIWorkflows(orgId, 'proposed', handlesDrafts);
  const { mutateAsync } = useRefreshAIRecommendations(orgId);
  // The failed read has raised its own alert.
  const [refreshNow, isRefreshing] = useSingleAction(() => mutateAsync({ store_id: storeId }).catch(() => undefined));
  const refresh = {
    refreshing: isRefreshing || refreshOf([recommendations]).refreshing,
    onRefresh: () => void refreshNow(),
  };

  return (
    <Page
      title="Recommendations"
      header={{ hideCart: true }}
      refresh={refresh}
      blocked={
        !isAllowed && (
          <ForbiddenState
            title="No authorized recommendation context"
            description="Recommendations are available only for Insights areas you can access in the active store."
          />
        )
      }
    >
      <AppScrollScreen gap={20} refreshControl={pullToRefresh(refresh)}>
        <View style={styles.section}>
          <SectionTitle
            title="Suggested actions"
            subtitle="Based on authorized deterministic Insights signals. Workflows create drafts only."
          />
          {recommendations.data ? (
            <Recommendations orgId={orgId} shown={recommendations.data.filter(({ domain }) => sees[domain])} />
          ) : (
            <InsteadOfPart query={recommendations} failed="The recommendations could not be loaded." />
          )}
        </View>
        {handlesDrafts ? (
          <View style={styles.section}>
            <SectionTitle
              title="Workflow drafts"
              subtitle="Accept to create a draft purchase order (requires a supplier)."
            />
            {drafts.data ? (
              <Drafts orgId={orgId} drafts={drafts.data} />
            ) : (
              <InsteadOfPart query={drafts} failed="The workflow drafts could not be loaded." />
            )}
          </View>
        ) : null}
      </AppScrollScreen>
    </Page>
  );
}

const styles = StyleSheet.create({ section: { gap: 12 } });
