import type { ExactPosition, Position } from './position';
import { device, isGranted } from './steering.dev';

const LAGOS = { latitude: 6.4541, longitude: 3.3947 };

/** The development device is in Lagos, once the user has allowed its position. */
export async function getPositionIfGranted(): Promise<Position | null> {
  return device.permissions.location === 'granted' ? LAGOS : null;
}

export async function askForPosition(): Promise<ExactPosition | null> {
  return isGranted('location') ? { ...LAGOS, accuracy: 12, isMocked: false } : null;
}
