/*
 * Shows a picture, or an element in its place, in a modal over the whole screen. It holds no open
 * state: the caller mounts it and has to remove it in `onClose`, which both a tap on the backdrop
 * and the system's request to close will call.
 */
import { Image, type ImageSource } from 'expo-image';
import type { ReactNode } from 'react';
import { Modal, Pressable, StyleSheet, View } from 'react-native';
import { initialWindowMetrics, SafeAreaProvider, useSafeAreaInsets } from 'react-native-safe-area-context';
import { useIsInView } from '@/design/page/use-is-in-view';
import { useTheme } from '@/design/theme/use-theme';
import { IonGlyph } from './glyph';

interface KvrImagePreviewProps {
  /**
   * Wins over `children`, which show only while this is empty.
   */
  source?: ImageSource | number | null;
  label: string;
  onClose: () => void;
  /** Replaces `source` with an element. */
  children?: ReactNode;
}

/** A picture that fills the screen. A tap closes it. */
export function KvrImagePreview({ source, label, onClose, children }: KvrImagePreviewProps) {
  // The window is hidden whenever this is false, even if the caller still has it mounted.
  const isInView = useIsInView();
  return (
    <Modal
      visible={isInView}
      transparent
      aria-label={label}
      statusBarTranslucent
      animationType="fade"
      onRequestClose={onClose}
    >
      <SafeAreaProvider initialMetrics={initialWindowMetrics}>
        <Pressable role="button" aria-label="Close image preview" onPress={onClose} style={styles.backdrop}>
          {source ? (
            <Image source={source} accessibilityLabel={label} contentFit="contain" style={StyleSheet.absoluteFill} />
          ) : (
            children
          )}
          <CloseMark />
        </Pressable>
      </SafeAreaProvider>
    </Modal>
  );
}

/**
 * Only a sign, with no press handler of its own: the backdrop around it takes the tap.
 */
function CloseMark() {
  const { kelvaro } = useTheme();
  // Read in a component of its own because the hook needs the provider that `KvrImagePreview`
  // renders inside the modal.
  const { top } = useSafeAreaInsets();
  // The inset keeps the mark below the status bar: with an inset of 47 and a spacing of 12, it
  // starts at 59.
  const place = {
    top: top + kelvaro.spacing[3],
    right: kelvaro.spacing[4],
    width: kelvaro.a11y.minTouch,
    height: kelvaro.a11y.minTouch,
    borderRadius: kelvaro.radius.chip,
  };
  return (
    <View style={[styles.mark, place]}>
      <IonGlyph name="close" size={kelvaro.size.icon} color="#FFFFFF" />
    </View>
  );
}

const styles = StyleSheet.create({
  backdrop: { flex: 1, backgroundColor: 'rgba(0,0,0,0.92)' },
  mark: {
    position: 'absolute',
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(255,255,255,0.16)',
  },
});
