import type { SemanticTone } from '@/design/theme/tokens';

const STATUSES: Partial<Record<SemanticTone, string[]>> = {
  success: ['paid', 'complete', 'completed', 'success', 'active', 'approved', 'received', 'in_stock', 'instock'],
  warning: ['pending', 'processing', 'warning', 'low_stock', 'lowstock', 'paused', 'draft'],
  error: ['failed', 'error', 'rejected', 'cancelled', 'canceled', 'expired', 'out_of_stock', 'outofstock', 'critical'],
  info: ['info', 'scheduled', 'invited'],
};

const TONES = new Map(
  Object.entries(STATUSES).flatMap(([tone, statuses]) => statuses.map((status) => [status, tone as SemanticTone])),
);

/** The colour of a status, the same on all pages. A status that is neither good nor bad is neutral. */
export function toneForStatus(status?: string | null): SemanticTone {
  const key = (status ?? '')
    .trim()
    .toLowerCase()
    .replace(/[\s-]+/g, '_');
  return TONES.get(key) ?? 'neutral';
}
