/*
 * Works out what a user may do with the assistant in one scope. The hook reads the store's
 * permissions or the codes held in the organization, never both, and the resulting capabilities
 * then decide which questions a new chat proposes.
 */
import { usePermissions } from '@/core/permissions/use-permissions';
import { useLocalAuth } from '@/core/session/auth-context';
import { useSiteContext } from '@/core/session/site-context';
import { grantedCapabilities, holdsCode, organizationCodes } from '@/insights/access';
import type { InsightCapability, InsightScope } from '@/records/insights';

/** Whether the user may ask the assistant in this scope, and which figures they may see. */
export function useAssistantAccess(scope: InsightScope) {
  const { user } = useLocalAuth();
  const { can } = usePermissions();
  const site = useSiteContext();
  const storeId = scope === 'store' ? site.storeId : null;
  const codes = organizationCodes(user);
  const [mayAsk, maySee] =
    scope === 'store'
      ? [can('use_ai_chat', storeId), can('view_insights', storeId)]
      : [holdsCode(codes, 'ai.chat'), holdsCode(codes, 'insights.view')];
  // Without the right to view insights the list is empty, and the chat page then stays closed even
  // to someone who may ask.
  const capabilities = maySee ? grantedCapabilities(scope, { user, can, storeId }) : [];
  return { storeId, mayAsk, capabilities };
}

const IDEAS: [InsightCapability, ...string[]][] = [
  ['operations', 'What needs my attention?', 'What should I restock?'],
  ['sales', 'Summarize my recent sales activity.'],
  ['expenses', 'Explain my recent expense trend.'],
  ['supplier_metrics', 'Are there supplier issues I should review?'],
];

/** The questions proposed for a new chat. */
export function questionIdeas(scope: InsightScope, capabilities: InsightCapability[]): string[] {
  const ideas = IDEAS.flatMap(([name, ...questions]) => (capabilities.includes(name) ? questions : []));
  const compares = scope === 'organization' && capabilities.includes('comparisons');
  // Earlier rows win: with all capabilities, six questions are cut to four, and the supplier
  // question and the comparison drop out.
  return [...ideas, ...(compares ? ['Compare my stores.'] : [])].slice(0, 4);
}
