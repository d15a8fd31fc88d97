/**
 * Lets a test or a developer control the device: `window.device.online(false)` in the browser's console. The files
 * `*.dev.ts` in this folder read it. Releases don't contain it.
 */
type BiometricsAnswer = 'success' | 'cancel' | 'unavailable';
type PermissionAnswer = 'granted' | 'denied';
export type TappedNotification = { route: string; params?: Record<string, string> };

const listeners = {
  online: new Set<(online: boolean) => void>(),
  tap: new Set<(tapped: TappedNotification) => void>(),
  scan: new Set<(code: string) => void>(),
};

export const device = {
  isOnline: null as boolean | null,
  biometricsAnswer: 'unavailable' as BiometricsAnswer,
  permissions: {} as Record<string, PermissionAnswer>,
  pickedFile: null as File | null,
  googleAccount: 'newcomer@acme.example',
  lastTap: null as TappedNotification | null,
};

export function listen<Event extends keyof typeof listeners>(
  event: Event,
  listener: Parameters<(typeof listeners)[Event]['add']>[0],
): () => void {
  const set = listeners[event] as Set<typeof listener>;
  set.add(listener);
  return () => {
    set.delete(listener);
  };
}

export const isGranted = (permission: string) => device.permissions[permission] !== 'denied';

const steering = {
  online(isOnline: boolean) {
    device.isOnline = isOnline;
    for (const listener of listeners.online) listener(isOnline);
  },
  biometrics(answer: BiometricsAnswer) {
    device.biometricsAnswer = answer;
  },
  permission(name: string, answer: PermissionAnswer) {
    device.permissions[name] = answer;
  },
  pickFile(file: File | null) {
    device.pickedFile = file;
  },
  /** Shows a code to the open scanner. */
  scan(code: string) {
    for (const listener of listeners.scan) listener(code);
  },
  google(email: string) {
    device.googleAccount = email;
  },
  tapNotification(tapped: TappedNotification) {
    device.lastTap = tapped;
    for (const listener of listeners.tap) listener(tapped);
  },
};

(globalThis as { device?: typeof steering }).device = steering;

export type DeviceSteering = typeof steering;
