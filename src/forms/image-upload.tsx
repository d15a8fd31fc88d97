import { useState } from 'react';
import { Alert, StyleSheet, View } from 'react-native';
import { Icon, Text } from 'react-native-paper';
import { getMediaUrl } from '@/core/formats/media';
import { AppButton } from '@/design/buttons/button';
import { useHoldButtons } from '@/design/buttons/held-buttons';
import { Touchable } from '@/design/buttons/touchable';
import { KvrImage } from '@/design/pictures/kvr-image';
import { Spinner } from '@/design/states/spinner';
import { useTheme } from '@/design/theme/use-theme';
import type { ImageSource } from '@/device/image-picker';
import type { MediaValue, UploadFile } from '@/records/upload';
import { useErrorAnchor } from './error-anchors';
import { FieldNote } from './field-frame';
import type { FieldProps } from './field-props';
import { InputLabel } from './input-label';
import { takePicture } from './take-picture';

interface UploaderProps extends Pick<FieldProps, 'title' | 'required'> {
  image?: MediaValue | null;
  setImage?: (image: UploadFile) => void;
  /** The kind of picture, for the texts: "Add photo". */
  name?: string;
  placeholder?: string;
  btnLabel?: string;
  variant?: 'banner' | 'user-photo';
  /** Neither crops the picture nor hides a part of it. */
  isUncropped?: boolean;
  error?: string;
}

/** The field for one picture, which the user takes or chooses. */
export function Uploader({
  title,
  required,
  image,
  setImage,
  name = 'photo',
  placeholder,
  btnLabel = '',
  variant = 'banner',
  isUncropped = false,
  error,
}: UploaderProps) {
  const { colors } = useTheme();
  const [isBusy, setIsBusy] = useState(false);
  // Holds the save button, or the form could be sent without its picture.
  useHoldButtons(isBusy);
  const anchor = useErrorAnchor(Boolean(error));
  const url = getMediaUrl(image);
  const accent = error ? colors.error : colors.primary;
  const prompt = placeholder || `Upload ${name}`;

  const pick = async (source: ImageSource) => {
    if (isBusy) return;
    setIsBusy(true);
    const file = await takePicture(source, { isUncropped }).catch((failure) => {
      console.error('The picture could not be added:', failure);
      Alert.alert('Picture not added', 'Please try again, or choose another picture.');
      return null;
    });
    setIsBusy(false);
    if (file) setImage?.(file);
  };

  const askForSource = () => {
    if (isBusy) return;
    Alert.alert(placeholder || `Add ${name}`, 'Take a photo or choose one from your device.', [
      { text: 'Take photo', onPress: () => void pick('camera') },
      { text: 'Choose from library', onPress: () => void pick('library') },
      { text: 'Cancel', style: 'cancel' },
    ]);
  };

  const isRound = variant === 'user-photo';
  const frame = [styles.frame, isRound ? styles.round : styles.banner, { borderColor: accent }];
  const invitation = isBusy ? (
    <Spinner />
  ) : (
    <>
      <Icon source="upload" size={isRound ? 32 : 36} color={accent} />
      <Text variant="bodyMedium" style={[styles.prompt, { color: accent }]}>
        {prompt}
      </Text>
    </>
  );

  return (
    <View ref={anchor} style={styles.field}>
      {title ? <InputLabel label={title} required={required} inline /> : null}
      {url && !isRound ? (
        <View style={frame}>
          <KvrImage
            source={{ uri: url }}
            contentFit={isUncropped ? 'contain' : 'cover'}
            preview
            style={styles.picture}
            alt={name}
          />
        </View>
      ) : (
        <Touchable
          accessibilityLabel={prompt}
          onPress={askForSource}
          style={[frame, { backgroundColor: colors.surface }]}
        >
          {url ? (
            <KvrImage source={{ uri: url }} style={[styles.picture, styles.roundPicture]} alt={name} />
          ) : (
            invitation
          )}
        </Touchable>
      )}
      {error ? (
        <View style={isRound && styles.centred}>
          <FieldNote error={error} />
        </View>
      ) : null}
      <View style={styles.buttons}>
        <AppButton
          mode="tonal"
          icon="camera"
          loading={isBusy}
          disabled={isBusy}
          onPress={() => void pick('camera')}
          style={styles.button}
        >
          {btnLabel || 'Camera'}
        </AppButton>
        <AppButton
          mode="tonal"
          icon={url ? 'image-edit' : 'image-plus'}
          loading={isBusy}
          disabled={isBusy}
          onPress={() => void pick('library')}
          style={styles.button}
        >
          Library
        </AppButton>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  field: { alignItems: 'stretch', gap: 10 },
  frame: {
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1.5,
    borderStyle: 'dashed',
    overflow: 'hidden',
  },
  banner: { height: 160, borderRadius: 12 },
  round: { width: 136, height: 136, borderRadius: 68, alignSelf: 'center' },
  picture: { width: '100%', height: '100%' },
  roundPicture: { borderRadius: 68 },
  centred: { alignSelf: 'center' },
  prompt: { textAlign: 'center', paddingHorizontal: 12 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  // Side by side, unless a long label needs the row.
  button: { flexGrow: 1, minWidth: '45%' },
});
