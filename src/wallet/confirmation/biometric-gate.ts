import { authenticateWithBiometric, isBiometricAvailable } from '@/auth/app-lock/biometric-preferences';
import { secureStore } from '@/device/secure-store';

type WalletBiometricDecision = 'pass' | 'prompt' | 'deny';

export function decideWalletBiometric(isEnabled: boolean, isAvailable: boolean): WalletBiometricDecision {
  if (!isEnabled) return 'pass';
  return isAvailable ? 'prompt' : 'deny';
}

/**
 * Whether an action of the wallet may go on. Only the device checks the fingerprint or the face, so an error counts as a no.
 * The caller tells the user.
 */
export async function confirmWalletBiometric(message: string, isEnabled: boolean): Promise<boolean> {
  try {
    const decision = decideWalletBiometric(isEnabled, isEnabled && (await isBiometricAvailable()));
    return decision === 'prompt' ? await authenticateWithBiometric(message) : decision === 'pass';
  } catch (error) {
    console.warn('[wallet] The device could not ask for a fingerprint or a face:', error);
    return false;
  }
}

export const walletBiometricStoreKey = (userId: number | string) => `wallet.biometric.localEnabled.${userId}`;

/** Notes what was chosen on this device. What counts is what the wallet says. */
export const setLocalWalletBiometricEnabled = (userId: number | string, isEnabled: boolean) =>
  secureStore.set(walletBiometricStoreKey(userId), isEnabled ? '1' : '0');
