/*
 * Passes biometric checks on to expo-local-authentication and reduces the outcome of a prompt to a
 * boolean.
 */
import { authenticateAsync, hasHardwareAsync, isEnrolledAsync } from 'expo-local-authentication';

export type BiometricPrompt = {
  message: string;
  allowDeviceFallback: boolean;
  fallbackLabel: string;
  cancelLabel: string;
};

export const hasHardware = (): Promise<boolean> => hasHardwareAsync();
export const hasEnrolledBiometrics = (): Promise<boolean> => isEnrolledAsync();

/** Shows the system's prompt once. Returns true only if it recognised the user. */
export async function authenticate(prompt: BiometricPrompt): Promise<boolean> {
  // The library's option is the negative of ours: `allowDeviceFallback: true` becomes
  // `disableDeviceFallback: false`.
  const { success } = await authenticateAsync({
    promptMessage: prompt.message,
    disableDeviceFallback: !prompt.allowDeviceFallback,
    fallbackLabel: prompt.fallbackLabel,
    cancelLabel: prompt.cancelLabel,
  });
  // A cancelled prompt and a failed one both give false; the library's reason is dropped here.
  return success;
}
