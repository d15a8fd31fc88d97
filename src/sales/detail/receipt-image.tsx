import { Image } from 'expo-image';
import { useState } from 'react';
import { type DimensionValue, StyleSheet, View } from 'react-native';
import { Spinner } from '@/design/spinner';

interface ReceiptImageProps {
  uri: string;
  height?: DimensionValue;
  onError?: () => void;
}

/** The photo of a receipt, not cropped. */
export function ReceiptImage({ uri, height = 400, onError }: ReceiptImageProps) {
  const [isLoading, setIsLoading] = useState(true);
  return (
    <View style={[styles.frame, { height }]}>
      <Image
        source={{ uri }}
        accessibilityLabel="Receipt"
        contentFit="contain"
        onLoadStart={() => setIsLoading(true)}
        onLoadEnd={() => setIsLoading(false)}
        onError={onError}
        style={StyleSheet.absoluteFill}
      />
      {isLoading ? (
        <View style={[StyleSheet.absoluteFill, styles.wait]}>
          <Spinner size="large" accessibilityLabel="Loading" />
        </View>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { width: '100%', borderRadius: 16, overflow: 'hidden' },
  wait: { justifyContent: 'center', backgroundColor: 'rgba(0,0,0,0.15)' },
});
