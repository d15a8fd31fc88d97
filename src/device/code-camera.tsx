import { type BarcodeType, CameraView, useCameraPermissions } from 'expo-camera';
import { openSettings } from 'expo-linking';
import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import { onActivityChange } from './app-activity';

export type CodeType = BarcodeType;
export type SeenCode = { data: string; type: string };

export type CodeCameraProps = {
  types: CodeType[];
  /** Called for each code that comes into view. Without it, the camera doesn't look for codes. */
  onCode?: (code: SeenCode) => void;
  /** Called if the camera doesn't start or is missing. */
  onFail: () => void;
};

export type CameraPermission = {
  /** Null until the system has answered. */
  granted: boolean | null;
  ask: () => Promise<unknown>;
};

/** The back camera, as large as its parent. */
export function CodeCamera({ types, onCode, onFail }: CodeCameraProps) {
  return (
    <CameraView
      facing="back"
      barcodeScannerSettings={{ barcodeTypes: types }}
      onBarcodeScanned={onCode}
      onMountError={onFail}
      style={StyleSheet.absoluteFill}
    />
  );
}

export function useCameraPermission(): CameraPermission {
  const [permission, request, read] = useCameraPermissions();

  // The user may come back from the system's settings, where they can allow the camera.
  useEffect(() => onActivityChange((activity) => void (activity === 'active' && read())), [read]);

  // After a second refusal the system doesn't ask again. Only its settings can change the answer then.
  const ask = () => (permission?.canAskAgain === false ? openSettings() : request());
  return { granted: permission?.granted ?? null, ask };
}
