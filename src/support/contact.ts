import { Alert } from 'react-native';
import { links } from '@/device/links';
import { settings } from '@/device/settings';

const { supportEmail, supportWhatsApp, whatsAppChatUrl } = settings;

export const hasEmail = supportEmail !== '';
export const hasWhatsApp = supportWhatsApp !== '';

export async function openOrAlert(url: string, message: string) {
  try {
    if (await links.canOpen(url)) return await links.open(url);
  } catch {
    // Falls through to the alert.
  }
  Alert.alert('Not available', message);
}

export const writeToSupport = () => openOrAlert(`mailto:${supportEmail}`, 'No email app is available on this device.');

export const chatWithSupport = (greeting: string) =>
  openOrAlert(
    `${whatsAppChatUrl}/${supportWhatsApp}?text=${encodeURIComponent(greeting)}`,
    'Unable to open WhatsApp on this device.',
  );
