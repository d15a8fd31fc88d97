/*
 * Answers from `device.biometricsAnswer`, read anew at each call: anything but 'unavailable'
 * counts as present and enrolled, but only 'success' authenticates.
 */
import type { BiometricPrompt } from './biometrics';
import { device } from './steering.dev';

export const hasHardware = async (): Promise<boolean> => device.biometricsAnswer !== 'unavailable';
export const hasEnrolledBiometrics = hasHardware;
export const authenticate = async (_prompt: BiometricPrompt): Promise<boolean> => device.biometricsAnswer === 'success';
