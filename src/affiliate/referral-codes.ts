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

/** The code in the path "/refer/ABC" is ABC. */
function codeInPath(words: string[]): string {
  const keyword = words.find((word) => PATH_WORDS.includes(word));
  const code = keyword && words[words.indexOf(keyword) + 1];
  // "/r/" followed by a UUID is the link of a receipt.
  return keyword === 'r' && UUID.test(code ?? '') ? '' : normalizeReferralCode(code);
}

function codeInQuery(url: URL): string {
  for (const name of PARAMETERS) {
    const code = normalizeReferralCode(url.searchParams.get(name));
    if (code) return code;
  }
  return '';
}

/** Leaves a word as it is if its code is broken: "ABC%". */
function decoded(word: string): string {
  try {
    return decodeURIComponent(word);
  } catch {
    return word;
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
  // In a link like "kelvaro://refer/ABC" the path begins in the place of the host.
  const path = url.protocol.startsWith('http') ? url.pathname : url.host + url.pathname;
  const words = path
    .split('/')
    .filter(Boolean)
    .map((word) => decoded(word).toLowerCase());
  const inQuery = codeInQuery(url);
  if (OWN_PAGES.includes(words[0] ?? '')) return inQuery || null;
  const inPath = codeInPath(words);
  // In a "/refer/" link the path holds the code: "?ref=" may only say where it was shared.
  return (words[0] === 'refer' ? inPath || inQuery : inQuery || inPath) || null;
}

export type ReferralAttribution = { referrer_code?: string; referral_source?: ReferralSource };

/** The referral fields of a new business. */
export function referralPayloadForOrgCreate(code?: unknown, source?: string | null): ReferralAttribution {
  const referrer_code = normalizeReferralCode(code);
  const referral_source = SOURCES.find((name) => name === source?.trim().toLowerCase());
  if (!referrer_code) return { referral_source: referral_source ?? 'organic' };
  return referral_source ? { referrer_code, referral_source } : { referrer_code };
}

/** Only a user's first business has a referrer: `hasOrganization` says that they have one already. */
export const referralFieldsForOrgSave = (code?: unknown, hasOrganization = false, source?: string | null) =>
  hasOrganization ? {} : referralPayloadForOrgCreate(code, source);
