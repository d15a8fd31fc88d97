import type { ReferralSource } from '@/records/affiliate';

const PARAMETERS = ['code', 'ref', 'referrer', 'referral', 'referral_code'];
const PATH_WORDS = ['r', 'ref', 'refer', 'referral', 'affiliate'];
/** The app's own pages, such as "/org/affiliate/share", contain these words too, but no code. */
const OWN_PAGES = ['org', 'onboarding'];
const SOURCES: ReferralSource[] = ['referral_code', 'referral_link', 'advertisement', 'organic'];
const UUID = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i;

export const normalizeReferralCode = (value: unknown): string =>
  String(value ?? '')
    .trim()
    .toUpperCase()
    .replace(/[^A-Z0-9_-]/g, '');

function codeAfterWord(segments: string[]): string {
  const index = segments.findIndex((segment) => PATH_WORDS.includes(segment.toLowerCase()));
  const code = index < 0 ? '' : (segments[index + 1] ?? '');
  // "/r/" followed by a UUID is the link of a receipt.
  return segments[index]?.toLowerCase() === 'r' && UUID.test(code) ? '' : normalizeReferralCode(code);
}

function codeInQuery(url: URL): string {
  for (const name of PARAMETERS) {
    const code = normalizeReferralCode(url.searchParams.get(name));
    if (code) return code;
  }
  return '';
}

function decoded(segment: string): string {
  try {
    return decodeURIComponent(segment);
  } catch {
    return segment;
  }
}

/** Finds the referral code in a link's query or path. */
export function parseReferralCodeFromUrl(link?: string | null): string | null {
  if (!link) return null;
  let url: URL;
  try {
    url = new URL(link);
  } catch {
    const found = /(?:code|ref|referrer|referral_code)=([A-Za-z0-9_-]+)/i.exec(link)?.[1];
    return normalizeReferralCode(found) || null;
  }
  const path = url.pathname.split('/').filter(Boolean).map(decoded);
  // In a link like "kelvaro://refer/ABC" the first word stands in the place of the host.
  const words = url.protocol.startsWith('http') ? path : [url.host, ...path].filter(Boolean);
  const first = words[0]?.toLowerCase() ?? '';
  const inQuery = codeInQuery(url);
  if (OWN_PAGES.includes(first)) return inQuery || null;
  const inPath = codeAfterWord(path) || codeAfterWord([url.host, ...path].filter(Boolean));
  // In a "/refer/" link the path holds the code: "?ref=" may only say where it was shared.
  return (first === 'refer' ? inPath || inQuery : inQuery || inPath) || null;
}

export type ReferralAttribution = { referrer_code?: string; referral_source?: ReferralSource };

/** The referral fields of a new business. */
export function referralPayloadForOrgCreate(code?: unknown, source?: string | null): ReferralAttribution {
  const referrer_code = normalizeReferralCode(code);
  const known = SOURCES.find((name) => name === source?.trim().toLowerCase());
  const referral_source = known ?? (referrer_code ? undefined : 'organic');
  return { ...(referrer_code && { referrer_code }), ...(referral_source && { referral_source }) };
}

/** An existing business has no referrer. */
export const referralFieldsForOrgSave = (code?: unknown, hasOrganization = false, source?: string | null) =>
  hasOrganization ? {} : referralPayloadForOrgCreate(code, source);
