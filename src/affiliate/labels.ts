const LABELS: Record<string, string> = {
  paid: 'Paid',
  pending: 'Pending',
  failed: 'Failed',
  linked: 'Linked',
  active: 'Active',
  blocked: 'Blocked',
  first_subscription: 'First subscription',
  plan_upgrade: 'Plan upgrade',
};

/** Level 0 is a business that the user referred. A missing level counts as 2. */
export function levelLabel(level: number | null = 2): string {
  if (level === null || level <= 0) return 'Direct';
  return level === 1 ? 'Level 1' : 'Level 2';
}

/** The label of a status or of an `event_type`. Unknown values are shown as they come. */
export const statusLabel = (value?: string | null) => (value ? (LABELS[value] ?? value) : undefined);
