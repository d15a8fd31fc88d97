import { Image, type ImageSource } from 'expo-image';
import { use, useState } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { Text } from 'react-native-paper';
import { getMediaUrl } from '@/core/formats/media';
import { charactersOf } from '@/core/formats/text';
import { IsWithinTouchable, Touchable } from '@/design/buttons/touchable';
import { Spinner } from '@/design/states/spinner';
import { useTheme } from '@/design/theme/use-theme';
import { IonGlyph } from './glyph';
import { type KvrImageFrame, type KvrImageFrameOptions, resolveKvrImageFrame } from './kvr-image-frame';
import { KvrImagePreview } from './kvr-image-preview';

/** An asset of the app, the name or address of a picture, or a record with the address. */
type KvrImageSource = number | string | { uri?: string | null } | null;

interface KvrImageProps extends KvrImageFrameOptions {
  source?: KvrImageSource;
  alt?: string;
  /** Its first letter shows if the picture is missing. */
  fallbackLabel?: string;
  backgroundColor?: string;
  borderColor?: string;
  borderWidth?: number;
  /** As high as the picture needs at its width, so that a long receipt can be read to its end. */
  isUncropped?: boolean;
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
}

const isRemoteOrLocalUri = (text: string) => /^(https?|file|content|data|blob|asset):/.test(text);

function sourceText(source: KvrImageSource | undefined): string {
  if (typeof source === 'number') return String(source);
  return (typeof source === 'string' ? source : source?.uri) || '';
}

function resolveUri(
  source: KvrImageSource | undefined,
  mediaSize: KvrImageFrame['mediaSize'],
): ImageSource | number | null {
  if (typeof source === 'number') return source;
  const text = sourceText(source);
  const uri = !text || isRemoteOrLocalUri(text) ? text : getMediaUrl(text, mediaSize);
  return uri ? { uri } : null;
}

const fallbackInitial = (label: string | undefined) => label && charactersOf(label.trim())[0]?.toUpperCase();

/** The app's picture component. Its purpose sets the frame, and a missing picture has a replacement. */
export function KvrImage(props: KvrImageProps) {
  const { source, alt, fallbackLabel, onPress } = props;
  const { colors, kelvaro } = useTheme();
  const frame = resolveKvrImageFrame(props);
  const text = sourceText(source);
  const uri = resolveUri(source, frame.mediaSize);
  const label = alt || fallbackLabel || 'Image';

  // The state belongs to one picture. Callers create a new `{ uri }` for each render, so the address is compared.
  const fresh = { text, loading: uri !== null, failed: false, previewOpen: false, ratio: 0 };
  const [held, setHeld] = useState(fresh);
  const state = held.text === text ? held : fresh;
  const change = (part: Partial<typeof fresh>) =>
    setHeld((latest) => ({ ...(latest.text === text ? latest : fresh), ...part }));

  const shown = uri !== null && !state.failed;
  // In a row that can be pressed, the row has the name and handles the tap.
  const isPartOfRow = use(IsWithinTouchable) && !props.preview && !onPress;
  const previewable = frame.preview && shown && !isPartOfRow;
  const initial = fallbackInitial(fallbackLabel || alt);

  const press = () => {
    onPress?.();
    if (previewable) change({ previewOpen: true });
  };

  return (
    <>
      <Touchable
        role="img"
        aria-label={label}
        aria-hidden={isPartOfRow}
        disabled={!previewable && !onPress}
        onPress={press}
        style={[
          styles.frame,
          {
            width: frame.width,
            height: frame.height,
            borderRadius: frame.borderRadius,
            backgroundColor: props.backgroundColor ?? colors.surfaceVariant,
            borderColor: props.borderColor,
            borderWidth: props.borderWidth ?? 0,
          },
          props.isUncropped && state.ratio > 0 && { height: 'auto', aspectRatio: state.ratio },
          props.style,
        ]}
      >
        {shown ? (
          <Image
            key={text}
            source={uri}
            accessibilityLabel={label}
            contentFit={frame.contentFit}
            // A browser would load it only after scrolling, with a hidden spinner that costs time.
            loading="eager"
            onLoadStart={() => change({ loading: true, failed: false })}
            onLoad={({ source: { width, height } }) => props.isUncropped && change({ ratio: width / height })}
            onLoadEnd={() => change({ loading: false })}
            onError={() => change({ loading: false, failed: true })}
            style={StyleSheet.absoluteFill}
          />
        ) : initial ? (
          <Text variant="titleMedium" style={{ color: colors.onSurfaceVariant }}>
            {initial}
          </Text>
        ) : (
          <IonGlyph
            name="image-outline"
            size={Math.min(frame.height, kelvaro.size.icon)}
            color={colors.onSurfaceVariant}
          />
        )}
        {shown && state.loading ? <Spinner /> : null}
      </Touchable>
      {state.previewOpen && previewable ? (
        <KvrImagePreview
          source={resolveUri(source, 'large')}
          label={label}
          onClose={() => change({ previewOpen: false })}
        />
      ) : null}
    </>
  );
}

export default KvrImage;

const styles = StyleSheet.create({
  frame: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
});
