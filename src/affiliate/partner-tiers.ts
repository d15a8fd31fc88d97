import { isRecord } from '@/core/is-record';

export interface AffiliateTierRow {
  slug: string;
  name: string;
  description: string;
  rank: number;
  ownersTarget: number;
  referrersTarget: number;
  networkTarget: number;
  ownersCount: number;
  referrersCount: number;
  unlocked: boolean;
  /** From 0 to 1. */
  progress: number;
  subtitle: string;
}

type Fields = Record<string, unknown>;

/** The backend has more than one name for some fields. */
const firstOf = (raw: Fields, ...names: string[]) =>
  names.map((name) => raw[name]).find((value) => value !== undefined && value !== null);

const textOf = (value: unknown, fallback = '') => String(value ?? '').trim() || fallback;

/** Null counts as 0. `fallback` is for a missing field and for text that is not a number. */
function numberOf(value: unknown, fallback: number): number {
  const number = Number(value);
  return Number.isFinite(number) ? number : fallback;
}

const share = (count: number, target: number) => (target ? Math.min(count, target) / target : 1);

export function normalizeAffiliateTier(raw: unknown, position = 0): AffiliateTierRow | undefined {
  const name = isRecord(raw) ? textOf(raw.name || raw.title) : '';
  if (!isRecord(raw) || !name) return undefined;

  const ownersTarget = numberOf(firstOf(raw, 'owners_target', 'ownersTarget', 'owner_target'), 0);
  const referrersTarget = numberOf(firstOf(raw, 'referrers_target', 'referrersTarget', 'referrer_target'), 0);
  const networkTarget = numberOf(firstOf(raw, 'network_target', 'networkTarget'), ownersTarget + referrersTarget);
  const ownersCount = numberOf(
    firstOf(raw, 'business_referrals_count', 'owners_count', 'ownersCount', 'qualified_owners'),
    0,
  );
  const referrersCount = numberOf(
    firstOf(raw, 'network_referrals_count', 'referrers_count', 'referrersCount', 'referrers'),
    0,
  );
  const unlocked = Boolean(firstOf(raw, 'unlocked', 'complete', 'achieved'));

  const computedProgress =
    ownersTarget + networkTarget > 0
      ? (share(ownersCount, ownersTarget) + share(referrersCount, networkTarget)) / 2
      : Number(unlocked);
  const counts = `Businesses ${Math.min(ownersCount, ownersTarget)} / ${ownersTarget} · Network ${Math.min(referrersCount, networkTarget)} / ${networkTarget}`;
  const defaultSubtitle = unlocked ? 'Unlocked' : ownersTarget || networkTarget ? counts : '';

  return {
    slug: textOf(raw.slug || raw.code, name.toLowerCase().replace(/\s+/g, '-')),
    name,
    description: textOf(raw.description),
    rank: numberOf(raw.rank, position),
    ownersTarget,
    referrersTarget,
    networkTarget,
    ownersCount,
    referrersCount,
    unlocked,
    progress: Math.min(Math.max(numberOf(raw.progress, computedProgress), 0), 1),
    subtitle: textOf(raw.subtitle, defaultSubtitle),
  };
}

/** The tiers of a reply, lowest first. The reply is their list or contains it. */
export function normalizeAffiliateTiers(source: unknown): AffiliateTierRow[] {
  const lists = isRecord(source) ? [source.tiers, source.results, source.achievements] : [source];
  const list: unknown[] = lists.find(Array.isArray) ?? [];
  return list
    .map(normalizeAffiliateTier)
    .filter((tier) => tier !== undefined)
    .sort((a, b) => a.rank - b.rank);
}

export const affiliateTiersGuide = (source: unknown, fallback = '') =>
  isRecord(source) ? textOf(source.guide || source.description, fallback) : fallback;
