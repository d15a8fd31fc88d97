import { settings } from '@/device/settings';

const STATUS_LABELS: Record<string, string> = {
  paid: 'Paid',
  pending: 'Pending',
  failed: 'Failed',
  linked: 'Linked',
  active: 'Active',
  blocked: 'Blocked',
  first_subscription: 'First subscription',
  plan_upgrade: 'Plan upgrade',
};

export function levelLabel(level?: number | null): string {
  if (level === undefined) return 'Level 2';
  if (level === null || level <= 0) return 'Direct';
  return level === 1 ? 'Level 1' : 'Level 2';
}

/** Unknown values are shown as they come. */
export const statusLabel = (value?: string | null) => (value ? (STATUS_LABELS[value] ?? value) : undefined);

export function absoluteReferralLink(link?: string | null, siteUrl = settings.siteUrl): string {
  if (!link || /^https?:\/\//.test(link)) return link ?? '';
  return `${siteUrl.replace(/\/$/, '')}/${link.replace(/^\//, '')}`;
}
