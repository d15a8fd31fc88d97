import { Alert } from 'react-native';
import { links } from '@/device/links';
import { settings } from '@/device/settings';

const { supportEmail, supportWhatsApp, whatsAppChatUrl } = settings;

export const hasEmail = supportEmail !== '';
export const hasWhatsApp = supportWhatsApp !== '';

export async function openOrTell(url: string, refusal: string) {
  try {
    if (await links.canOpen(url)) return await links.open(url);
  } catch {
    // Told below.
  }
  Alert.alert('Not available', refusal);
}

export const writeToSupport = () => openOrTell(`mailto:${supportEmail}`, 'No email app is available on this device.');

/** Begins a chat with these words. */
export const chatWithSupport = (greeting: string) =>
  openOrTell(
    `${whatsAppChatUrl}/${supportWhatsApp}?text=${encodeURIComponent(greeting)}`,
    'Unable to open WhatsApp on this device.',
  );
