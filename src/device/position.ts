import {
  Accuracy,
  getCurrentPositionAsync,
  getForegroundPermissionsAsync,
  requestForegroundPermissionsAsync,
} from 'expo-location';

export type Position = { latitude: number; longitude: number };
export type ExactPosition = Position & {
  /** In metres, where the device knows it. */
  accuracy: number | null;
  /** Made up by an app. */
  isMocked: boolean;
};

/** Where the device is, if the user has allowed that before; never asks. */
export async function getPositionIfGranted(): Promise<Position | null> {
  const { granted } = await getForegroundPermissionsAsync();
  if (!granted) return null;
  const { coords } = await getCurrentPositionAsync({ accuracy: Accuracy.Balanced });
  return { latitude: coords.latitude, longitude: coords.longitude };
}

/** Where the device is right now, as exactly as it can tell; nothing if the user does not allow that. */
export async function askForPosition(): Promise<ExactPosition | null> {
  const { granted } = await requestForegroundPermissionsAsync();
  if (!granted) return null;
  const { coords, mocked = false } = await getCurrentPositionAsync({ accuracy: Accuracy.High });
  const { latitude, longitude, accuracy } = coords;
  return { latitude, longitude, accuracy, isMocked: mocked };
}
