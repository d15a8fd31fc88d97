import { Alert, StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { reportFailure } from '@/core/alerts/report-failure';
import { withSystemPrompt } from '@/core/lock/foreground-lock';
import { useSingleAction } from '@/core/use-single-action';
import { AppButton } from '@/design/buttons/button';
import { useHoldButtons } from '@/design/buttons/held-buttons';
import { useTheme } from '@/design/theme/use-theme';
import { pickDocument } from '@/device/document-picker';
import { deleteTemporary } from '@/device/temporary-files';
import { compressImageForUpload } from '@/forms/compress-image';
import { takePicture } from '@/forms/take-picture';
import { FileTile } from './attachment-list';
import { FILE_TYPES, isTooLarge, MAX_FILE_MB, MAX_FILES, type SupportDraftAttachment, toDraft } from './draft-files';

const pickPicture = () =>
  takePicture('library', { isUncropped: true, refusal: 'Allow media library access to add images.' });

/** Compresses pictures, and leaves other files as they are. */
async function pickFile() {
  const picked = await withSystemPrompt(() => pickDocument(FILE_TYPES));
  return picked && compressImageForUpload(picked);
}

interface PickerProps {
  files: SupportDraftAttachment[];
  onChange: (files: SupportDraftAttachment[]) => void;
  isSending: boolean;
}

/** The files that go with a request or a reply. */
export function SupportAttachmentPicker({ files, onChange, isSending }: PickerProps) {
  const { colors } = useTheme();
  const [add, isBusy] = useSingleAction(async (pick: typeof pickFile | typeof pickPicture) => {
    const picked = await pick().catch((error) => reportFailure(error, 'The file could not be opened.'));
    if (!picked) return;
    const file = toDraft(picked);
    if (isTooLarge(file)) {
      deleteTemporary(file.uri);
      Alert.alert('File too large', `Please choose a file under ${MAX_FILE_MB}MB.`);
    } else onChange([...files, file]);
  });
  // Otherwise a reply could be sent before its file is ready.
  useHoldButtons(isBusy);

  function remove({ id, uri }: SupportDraftAttachment) {
    onChange(files.filter((file) => file.id !== id));
    deleteTemporary(uri);
  }

  const isDisabled = isBusy || isSending || files.length >= MAX_FILES;
  const button = { mode: 'outlined', size: 'sm', loading: isBusy, disabled: isDisabled } as const;
  return (
    <View style={styles.field}>
      <View>
        <Text variant="titleSmall">Attachments</Text>
        <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
          {isSending && files.length ? 'Sending…' : `Up to ${MAX_FILES} files, max ${MAX_FILE_MB}MB each.`}
        </Text>
      </View>
      <View style={styles.buttons}>
        <AppButton {...button} icon="image-outline" onPress={() => void add(pickPicture)}>
          Add image
        </AppButton>
        <AppButton {...button} icon="paperclip" onPress={() => void add(pickFile)}>
          Add file
        </AppButton>
      </View>
      {files.map((file) => (
        <FileTile key={file.id} {...file} address={file.uri} onRemove={isSending ? undefined : () => remove(file)} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  field: { gap: 12 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
});
