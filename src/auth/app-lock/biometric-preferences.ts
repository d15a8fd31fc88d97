import { withSystemPrompt } from '@/core/lock/foreground-lock';
import { getStorage, setStorage } from '@/core/storage/storage';
import { authenticate, hasEnrolledBiometrics, hasHardware } from '@/device/biometrics';

const BIOMETRIC_PREFERENCES_STORAGE_KEY = 'auth.biometric.preferences';
const BIOMETRIC_ENABLED_STORAGE_KEY = 'auth.biometric.enabled';
const BIOMETRIC_LAST_AUTH_AT_STORAGE_KEY = 'auth.biometric.lastAuthAt';

export type BiometricTimeout = 'immediate' | '60s' | '1h' | 'off';
export type BiometricPreferences = { enabled: boolean; timeout: BiometricTimeout; allowDeviceFallback: boolean };

export const DEFAULT_BIOMETRIC_PREFERENCES: BiometricPreferences = {
  enabled: false,
  timeout: 'immediate',
  allowDeviceFallback: true,
};

export const BIOMETRIC_TIMEOUT_OPTIONS: { value: BiometricTimeout; label: string; description: string }[] = [
  {
    value: 'immediate',
    label: 'Immediately',
    description: 'Ask for fingerprint/face every time app returns to foreground.',
  },
  { value: '60s', label: '60 secs', description: 'Re-authenticate if app was inactive for at least 60 seconds.' },
  { value: '1h', label: '1 hour', description: 'Re-authenticate only after one hour of inactivity.' },
  { value: 'off', label: 'Off', description: 'Do not require biometric re-authentication after unlock.' },
];

const TIMEOUT_MS: Partial<Record<BiometricTimeout, number>> = { '60s': 60_000, '1h': 3_600_000 };

export async function isBiometricAvailable(): Promise<boolean> {
  return (await hasHardware()) && (await hasEnrolledBiometrics());
}

export async function getBiometricPreferences(): Promise<BiometricPreferences> {
  const stored = await getStorage<Partial<BiometricPreferences>>(BIOMETRIC_PREFERENCES_STORAGE_KEY);
  if (stored) return { ...DEFAULT_BIOMETRIC_PREFERENCES, ...stored };
  const enabled = Boolean(await getStorage(BIOMETRIC_ENABLED_STORAGE_KEY));
  return { ...DEFAULT_BIOMETRIC_PREFERENCES, enabled };
}

export async function setBiometricPreferences(preferences: BiometricPreferences): Promise<void> {
  await setStorage(BIOMETRIC_PREFERENCES_STORAGE_KEY, preferences);
  await setStorage(BIOMETRIC_ENABLED_STORAGE_KEY, preferences.enabled);
}

/** When the app last left the foreground. */
export const getLastBiometricAuthAt = () => getStorage<number>(BIOMETRIC_LAST_AUTH_AT_STORAGE_KEY);
export const setLastBiometricAuthAt = (time: number) => setStorage(BIOMETRIC_LAST_AUTH_AT_STORAGE_KEY, time);

export function shouldRequireBiometric(preferences: BiometricPreferences, leftAt: number | null): boolean {
  if (!preferences.enabled || preferences.timeout === 'off') return false;
  const limitMs = TIMEOUT_MS[preferences.timeout];
  return !leftAt || limitMs === undefined || Date.now() - leftAt >= limitMs;
}

export function authenticateWithBiometric(message: string, allowDeviceFallback = true): Promise<boolean> {
  return withSystemPrompt(() =>
    authenticate({ message, allowDeviceFallback, fallbackLabel: 'Use passcode', cancelLabel: 'Cancel' }),
  );
}
