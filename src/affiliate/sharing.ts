import { Alert } from 'react-native';
import { withSystemPrompt } from '@/core/lock/foreground-lock';
import { copyText } from '@/device/clipboard';
import { settings } from '@/device/settings';
import { shareSheet } from '@/device/share-sheet';

/** The backend may send only the path of the link on the public web site. */
export function absoluteReferralLink(link?: string | null, siteUrl = settings.siteUrl): string {
  if (!link) return '';
  if (/^https?:\/\//.test(link)) return link;
  return `${siteUrl.replace(/\/$/, '')}/${link.replace(/^\//, '')}`;
}

/** Copies a text and says so. Without a clipboard, the share sheet opens. */
export async function copyAndTell(text: string, message: string): Promise<void> {
  if (!text) return;
  const isCopied = await copyText(text).catch(() => false);
  if (isCopied) Alert.alert('Copied', message);
  else await withSystemPrompt(() => shareSheet.open(text));
}

interface Invitation {
  code?: string;
  referral_link?: string;
}

/** Some browsers have no share sheet: there the message is copied. */
async function shareMessage(message: string, link: string): Promise<void> {
  if (shareSheet.isAvailable()) await withSystemPrompt(() => shareSheet.open(message, link));
  else await copyAndTell(message, 'Your invitation is copied. Paste it wherever you want to share it.');
}

export async function shareInvitation({ code = '', referral_link }: Invitation): Promise<void> {
  const link = absoluteReferralLink(referral_link);
  await shareMessage(`Join me on Kelvaro with my referral code ${code}${link && `\n${link}`}`, link);
}

export async function shareReferralDetails({ code, referral_link }: Invitation): Promise<void> {
  const link = absoluteReferralLink(referral_link);
  const message = [code && `My Kelvaro referral code is ${code}`, link].filter(Boolean).join('\n');
  if (message) await shareMessage(message, link);
}
