import Constants from 'expo-constants';
import { deviceName, modelName, osName, osVersion } from 'expo-device';

type Extra = { eas?: { projectId?: string }; appInfo?: Record<string, string> };

/** Facts about this device. In a browser, most are unknown. */
export function getDeviceInfo() {
  const config = Constants.expoConfig;
  const extra = (config?.extra ?? {}) as Extra;
  return {
    osName,
    osVersion,
    deviceName,
    modelName,
    appVersion: config?.version ?? null,
    versionCode: config?.android?.versionCode ?? null,
    pushProjectId: extra.eas?.projectId ?? null,
    appInfo: extra.appInfo ?? {},
  };
}
