import { Alert } from 'react-native';
import { withSystemPrompt } from '@/core/lock/foreground-lock';
import { copyText } from '@/device/clipboard';
import { shareSheet } from '@/device/share-sheet';
import { absoluteReferralLink } from './labels';

/** Copies a text and says so; where that is not possible, it can still be shared. */
export async function copyOrShare(text: string, message: string): Promise<void> {
  if (!text) return;
  const isCopied = await copyText(text).catch(() => false);
  if (isCopied) Alert.alert('Copied', message);
  else await withSystemPrompt(() => shareSheet.open(text));
}

interface Invitation {
  code?: string;
  referral_link?: string;
}

/** Invites somebody by the user's own code and link. */
export async function shareInvitation({ code = '', referral_link }: Invitation): Promise<void> {
  const link = absoluteReferralLink(referral_link);
  const message = `Join me on Kelvaro with my referral code ${code}${link && `\n${link}`}`;
  if (shareSheet.isAvailable()) await withSystemPrompt(() => shareSheet.open(message, link));
  else await copyOrShare(message, 'Your invitation is copied. Paste it wherever you want to share it.');
}
