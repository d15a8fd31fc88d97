/*
 * Replaces the camera picture with a text field. A code reaches `onCode` when the field is
 * submitted, the button is pressed or a 'scan' arrives from the steering module, which also
 * answers the permission hook.
 */
import { useEffect, useState } from 'react';
import { Pressable, StyleSheet, Text, TextInput, View } from 'react-native';
import type { CameraPermission, CodeCameraProps } from './code-camera';
import { isGranted, listen } from './steering.dev';

/** A camera for the browser. Tests and developers type a code, or call `window.device.scan`. */
export function CodeCamera({ types, onCode }: CodeCameraProps) {
  const [typed, setTyped] = useState('');
  // Codes carry the first requested type, whatever their text: `['ean13', 'qr']` reports 'ean13',
  // and an empty list reports 'qr'.
  const type = types[0] ?? 'qr';

  // The result of `listen` is handed to React as the effect's cleanup. An `onCode` that is new at
  // each render therefore renews the subscription each time.
  useEffect(() => listen('scan', (data) => onCode?.({ data, type })), [onCode, type]);

  return (
    <View style={styles.picture}>
      <TextInput
        aria-label="Code before the camera"
        placeholder="Type a code"
        placeholderTextColor="#CBD5E1"
        value={typed}
        onChangeText={setTyped}
        onSubmitEditing={() => onCode?.({ data: typed, type })}
        style={styles.field}
      />
      <Pressable accessibilityRole="button" onPress={() => onCode?.({ data: typed, type })} style={styles.button}>
        <Text style={styles.label}>Hold before the camera</Text>
      </Pressable>
    </View>
  );
}

export function useCameraPermission(): CameraPermission {
  // Read at mount, so the answer is there from the first render. A later change shows only after
  // `ask`, which reads it again.
  const [granted, setGranted] = useState(() => isGranted('camera'));
  return { granted, ask: async () => setGranted(isGranted('camera')) };
}

const styles = StyleSheet.create({
  picture: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 12,
    backgroundColor: '#334155',
  },
  field: {
    width: 200,
    minHeight: 44,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderColor: '#CBD5E1',
    borderRadius: 8,
    color: '#FFFFFF',
  },
  button: { minHeight: 44, justifyContent: 'center' },
  label: { color: '#FFFFFF' },
});
