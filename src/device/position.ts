import {
  Accuracy,
  getCurrentPositionAsync,
  getForegroundPermissionsAsync,
  requestForegroundPermissionsAsync,
} from 'expo-location';

export type Position = { latitude: number; longitude: number };
export type ExactPosition = Position & {
  /** In metres, if the device knows it. */
  accuracy: number | null;
  /** An app on the phone fakes the position. */
  isMocked: boolean;
};

/** The device's position, if the user has allowed it before. Never asks. */
export async function getPositionIfGranted(): Promise<Position | null> {
  const { granted } = await getForegroundPermissionsAsync();
  if (!granted) return null;
  const { coords } = await getCurrentPositionAsync({ accuracy: Accuracy.Balanced });
  return { latitude: coords.latitude, longitude: coords.longitude };
}

/** The device's current position, as exact as possible. Null if the user doesn't allow it. */
export async function askForPosition(): Promise<ExactPosition | null> {
  const { granted } = await requestForegroundPermissionsAsync();
  if (!granted) return null;
  const { coords, mocked = false } = await getCurrentPositionAsync({ accuracy: Accuracy.High });
  const { latitude, longitude, accuracy } = coords;
  return { latitude, longitude, accuracy, isMocked: mocked };
}
