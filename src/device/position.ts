import { Accuracy, getCurrentPositionAsync, getForegroundPermissionsAsync } from 'expo-location';

export type Position = { latitude: number; longitude: number };

/** Where the device is, if the user has allowed that before; never asks. */
export async function getPositionIfGranted(): Promise<Position | null> {
  const { granted } = await getForegroundPermissionsAsync();
  if (!granted) return null;
  const { coords } = await getCurrentPositionAsync({ accuracy: Accuracy.Balanced });
  return { latitude: coords.latitude, longitude: coords.longitude };
}
