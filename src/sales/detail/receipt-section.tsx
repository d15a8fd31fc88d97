import { Text } from 'react-native-paper';
import { AppButton } from '@/design/button';
import type { GlyphName } from '@/design/glyph';
import { AppSectionHeader } from '@/design/section-header';
import { AppSurface } from '@/design/surface';
import { useBoolean } from '@/design/use-boolean';
import { ReceiptViewer } from './receipt-viewer';

interface ReceiptSectionProps {
  title?: string;
  icon?: GlyphName;
  /** The stored photo, if one was taken. */
  receipt: string | null;
}

/** A card that opens the photo of a receipt. */
export function ReceiptSection({ title = 'Receipt', icon, receipt }: ReceiptSectionProps) {
  const viewer = useBoolean();
  return (
    <AppSurface gap={12}>
      <AppSectionHeader title={title} icon={icon} />
      {receipt ? (
        <AppButton size="sm" mode="outlined" onPress={viewer.onTrue}>
          View receipt
        </AppButton>
      ) : (
        <Text variant="bodyMedium">No receipt captured.</Text>
      )}
      {viewer.value ? <ReceiptViewer receipt={receipt} onClose={viewer.onFalse} /> : null}
    </AppSurface>
  );
}
