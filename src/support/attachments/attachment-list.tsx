import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { getMediaUrl } from '@/core/formats/media';
import { Touchable } from '@/design/buttons/touchable';
import { HeaderIcon } from '@/design/page/header-icon';
import { KvrImage } from '@/design/pictures/kvr-image';
import { KvrImagePreview } from '@/design/pictures/kvr-image-preview';
import { useTheme } from '@/design/theme/use-theme';
import type { SupportAttachment } from '@/records/support';
import { openOrAlert } from '../contact';
import { formatFileSize, isPicture } from './draft-files';

interface FileTileProps {
  name: string;
  type?: string;
  size?: number | null;
  /** On the phone or at the backend. */
  address: string;
  /** The address of a small copy of a picture. */
  smallAddress?: string;
  onRemove?: () => void;
}

/** A press opens a picture over the page, and any other uploaded file in an app of the phone. */
export function FileTile({ name, type, size, address, smallAddress = address, onRemove }: FileTileProps) {
  const { colors, kelvaro } = useTheme();
  const [isOpen, setIsOpen] = useState(false);
  const isShown = isPicture(name, type);
  const canOpen = isShown || address.startsWith('http');
  return (
    <View style={[styles.tile, { borderColor: colors.outlineVariant, borderRadius: kelvaro.radius.icon }]}>
      <Touchable
        disabled={!canOpen}
        onPress={() =>
          isShown ? setIsOpen(true) : void openOrAlert(address, 'No app on this device can open this file.')
        }
        style={styles.face}
      >
        {isShown ? (
          <KvrImage source={smallAddress} alt={name} width={40} height={40} roundness="sm" />
        ) : (
          <View style={[styles.box, { backgroundColor: colors.surfaceVariant }]}>
            <Text variant="labelSmall" maxFontSizeMultiplier={1} style={{ color: colors.onSurfaceVariant }}>
              FILE
            </Text>
          </View>
        )}
        <View style={styles.texts}>
          <Text variant="bodyMedium" numberOfLines={1}>
            {name}
          </Text>
          <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
            {formatFileSize(size)}
          </Text>
        </View>
      </Touchable>
      {onRemove ? <HeaderIcon icon="close" label={`Remove ${name}`} onPress={onRemove} /> : null}
      {isOpen ? <KvrImagePreview source={{ uri: address }} label={name} onClose={() => setIsOpen(false)} /> : null}
    </View>
  );
}

/** Uploaded files. A screenshot could not be read in its small copy, so a press opens the large one. */
export const SupportAttachmentList = ({ files }: { files: SupportAttachment[] }) =>
  files.map(({ id, file, filename, mime_type, file_size }) => (
    <FileTile
      key={id}
      name={filename}
      type={mime_type}
      size={file_size}
      address={getMediaUrl(file, 'large')}
      smallAddress={getMediaUrl(file)}
    />
  ));

const styles = StyleSheet.create({
  tile: { flexDirection: 'row', alignItems: 'center', borderWidth: StyleSheet.hairlineWidth, overflow: 'hidden' },
  face: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', gap: 12, padding: 8 },
  box: { width: 40, height: 40, borderRadius: 8, alignItems: 'center', justifyContent: 'center' },
  texts: { flex: 1, minWidth: 0 },
});
