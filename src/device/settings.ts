import Constants from 'expo-constants';
import { Platform } from 'react-native';

export type Build = 'development' | 'preview' | 'release';

/** The development backend serves a preview itself; otherwise it runs beside whatever serves the app. */
function developmentApiUrl(): string {
  const page = Platform.OS === 'web' ? globalThis.location : undefined;
  if (page && process.env.EXPO_PUBLIC_BUILD === 'preview') return `${page.origin}/api`;
  const host = page?.hostname ?? Constants.expoConfig?.hostUri?.split(':')[0] ?? 'localhost';
  return `http://${host}:${process.env.EXPO_PUBLIC_API_PORT ?? 8787}/api`;
}

type Given = { build?: string; apiUrl?: string; publishableKey?: string; whatsApp?: string; email?: string };

export function readSettings(given: Given, findApiUrl: () => string = developmentApiUrl) {
  const build = (given.build || 'release') as Build;
  const missing = [
    !given.apiUrl && 'EXPO_PUBLIC_API_URL',
    !given.publishableKey && 'EXPO_PUBLIC_CLERK_PUBLISHABLE_KEY',
  ].filter(Boolean);
  if (build === 'release' && missing.length) {
    throw new Error(`This release was built without its settings: ${missing.join(', ')}.`);
  }
  return {
    build,
    apiBaseUrl: given.apiUrl || findApiUrl(),
    clerkPublishableKey: given.publishableKey ?? '',
    supportWhatsApp: given.whatsApp ?? '',
    supportEmail: given.email ?? '',
  };
}

// The bundler puts the values in place of these very words, so each stands written out.
export const settings = readSettings({
  build: process.env.EXPO_PUBLIC_BUILD,
  apiUrl: process.env.EXPO_PUBLIC_API_URL,
  publishableKey: process.env.EXPO_PUBLIC_CLERK_PUBLISHABLE_KEY,
  whatsApp: process.env.EXPO_PUBLIC_SUPPORT_WHATSAPP,
  email: process.env.EXPO_PUBLIC_SUPPORT_EMAIL,
});
