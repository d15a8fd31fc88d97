import { Text } from 'react-native-paper';
import { useBoolean } from '@/core/use-boolean';
import { AppButton } from '@/design/buttons/button';
import { AppSurface } from '@/design/cards/surface';
import type { GlyphName } from '@/design/pictures/glyph';
import { AppSectionHeader } from '@/design/texts/section-header';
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
