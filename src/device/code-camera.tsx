import { type BarcodeType, CameraView, useCameraPermissions } from 'expo-camera';
import { openSettings } from 'expo-linking';
import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import { onActivityChange } from './app-activity';

export type CodeType = BarcodeType;
export type SeenCode = { data: string; type: string };

export type CodeCameraProps = {
  types: CodeType[];
  /** Takes each code that comes into view; while there is none, the camera looks for no codes. */
  onCode?: (code: SeenCode) => void;
  /** The camera doesn't start, or there is none. */
  onFail: () => void;
};

export type CameraPermission = {
  /** Null until it is known. */
  granted: boolean | null;
  ask: () => Promise<unknown>;
};

/** The back camera, filling the view around it. */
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

  // The user may come back from the system's settings, where the answer was changed.
  useEffect(() => onActivityChange((activity) => void (activity === 'active' && read())), [read]);

  // After a second refusal the system asks no more, and only its settings can change the answer.
  const ask = () => (permission?.canAskAgain === false ? openSettings() : request());
  return { granted: permission?.granted ?? null, ask };
}
