import { authenticateWithBiometric, isBiometricAvailable } from '@/auth/app-lock/biometric-preferences';
import { secureStore } from '@/device/secure-store';

type WalletBiometricDecision = 'pass' | 'prompt' | 'deny';

function decideWalletBiometric(isEnabled: boolean, isAvailable: boolean): WalletBiometricDecision {
  if (!isEnabled) return 'pass';
  return isAvailable ? 'prompt' : 'deny';
}

/** Resolves to false if the user may not go on, also after an error. The caller tells the user. */
export async function confirmWalletBiometric(message: string, isEnabled: boolean): Promise<boolean> {
  try {
    const decision = decideWalletBiometric(isEnabled, isEnabled && (await isBiometricAvailable()));
    return decision === 'prompt' ? await authenticateWithBiometric(message) : decision === 'pass';
  } catch (error) {
    console.warn('[wallet] The device could not ask for a fingerprint or a face:', error);
    return false;
  }
}

const walletBiometricStoreKey = (userId: number | string) => `wallet.biometric.localEnabled.${userId}`;

/** Records the choice on this device. Nothing reads it: the wallet's own `biometric_enabled` decides. */
export const setLocalWalletBiometricEnabled = (userId: number | string, isEnabled: boolean) =>
  secureStore.set(walletBiometricStoreKey(userId), isEnabled ? '1' : '0');
