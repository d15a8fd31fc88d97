import Constants from 'expo-constants';
import { Platform } from 'react-native';

/** A preview is served by the development backend itself. Otherwise the backend runs next to the app's server. */
function developmentApiUrl(): string {
  const page = Platform.OS === 'web' ? globalThis.location : undefined;
  if (page && process.env.EXPO_PUBLIC_BUILD === 'preview') return `${page.origin}/api`;
  const host = page?.hostname ?? Constants.expoConfig?.hostUri?.split(':')[0] ?? 'localhost';
  return `http://${host}:${process.env.EXPO_PUBLIC_API_PORT ?? 8787}/api`;
}

/** The app's address in a browser, so that a shared link opens it. */
function developmentSiteUrl(): string {
  const page = Platform.OS === 'web' ? globalThis.location : undefined;
  return page?.origin ?? `http://${Constants.expoConfig?.hostUri ?? 'localhost:8081'}`;
}

/** Addresses for trying out the support page. Nobody reads them. */
const TRIAL_SUPPORT = { email: 'support@kelvaro.example', whatsApp: '2348000000000' };

// The bundler replaces these exact expressions, so each variable has to be written out.
const given = {
  build: process.env.EXPO_PUBLIC_BUILD,
  apiUrl: process.env.EXPO_PUBLIC_API_URL,
  siteUrl: process.env.EXPO_PUBLIC_SITE_URL,
  publishableKey: process.env.EXPO_PUBLIC_CLERK_PUBLISHABLE_KEY,
  whatsApp: process.env.EXPO_PUBLIC_SUPPORT_WHATSAPP,
  whatsAppChat: process.env.EXPO_PUBLIC_WHATSAPP_CHAT_URL,
  email: process.env.EXPO_PUBLIC_SUPPORT_EMAIL,
  ipCountry: process.env.EXPO_PUBLIC_IP_COUNTRY_URL,
  policiesUrl: process.env.EXPO_PUBLIC_POLICIES_URL,
};

const isRelease = (given.build || 'release') === 'release';
const missing = [
  !given.apiUrl && 'EXPO_PUBLIC_API_URL',
  !given.publishableKey && 'EXPO_PUBLIC_CLERK_PUBLISHABLE_KEY',
].filter(Boolean);
if (isRelease && missing.length) {
  throw new Error(`This release was built without its settings: ${missing.join(', ')}.`);
}

const apiBaseUrl = (given.apiUrl || developmentApiUrl()).replace(/\/+$/, '');
const ownSite = isRelease ? apiBaseUrl.replace(/\/api$/, '') : developmentSiteUrl();
const support = isRelease ? { email: '', whatsApp: '' } : TRIAL_SUPPORT;

export const settings = {
  /** Without a slash at its end. */
  apiBaseUrl,
  /** The public web site, where links into the app begin. */
  siteUrl: given.siteUrl || ownSite,
  clerkPublishableKey: given.publishableKey ?? '',
  supportWhatsApp: given.whatsApp || support.whatsApp,
  whatsAppChatUrl: given.whatsAppChat || 'https://wa.me',
  supportEmail: given.email || support.email,
  /** A service that returns the caller's country. None by default. */
  ipCountryUrl: given.ipCountry ?? '',
  /** The addresses of the terms and the privacy policy. */
  policiesUrl: given.policiesUrl || `${apiBaseUrl}/policies`,
};
