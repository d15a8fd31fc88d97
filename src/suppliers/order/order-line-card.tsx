import { Text } from 'react-native-paper';
import { SurfaceCard } from '@/design/area-kit';
import { useTheme } from '@/design/theme/use-theme';
import { FormTextInput } from '@/forms/text-input';
import type { PurchaseOrderLine } from '@/records/purchase-order';
import { isToReceive, lineDetail, receiveNote, remainingOf } from './order-lines';

interface OrderLineCardProps {
  line: PurchaseOrderLine;
  /** The buyer's box for what has arrived. */
  receiving?: {
    isOpen: boolean;
    typed?: string;
    unanswered?: readonly number[];
    onType: (text: string) => void;
  };
}

export function OrderLineCard({ line, receiving }: OrderLineCardProps) {
  const { colors } = useTheme();
  return (
    <SurfaceCard>
      <Text variant="titleSmall">{line.title}</Text>
      <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
        {lineDetail(line)}
      </Text>
      {receiving && isToReceive(line) ? (
        <FormTextInput
          label="Receive qty"
          accessibilityLabel={`Receive qty of ${line.title}`}
          keyboardType="numeric"
          selectTextOnFocus
          disabled={!receiving.isOpen}
          value={receiving.typed ?? String(remainingOf(line))}
          onChangeText={receiving.onType}
          helperText={receiving.isOpen ? receiveNote(line, receiving.typed, receiving.unanswered) : undefined}
        />
      ) : null}
    </SurfaceCard>
  );
}
