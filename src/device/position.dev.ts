export type Position = { latitude: number; longitude: number };

/** The development device stands in Lagos, once its position has been allowed. */
export async function getPositionIfGranted(): Promise<Position | null> {
  const { device } = await import('./steering.dev');
  return device.permissions.location === 'granted' ? { latitude: 6.4541, longitude: 3.3947 } : null;
}
