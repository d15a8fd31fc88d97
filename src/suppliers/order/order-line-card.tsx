import { Text } from 'react-native-paper';
import { SurfaceCard } from '@/design/cards/surface-card';
import { useTheme } from '@/design/theme/use-theme';
import { FormTextInput } from '@/forms/text-input';
import type { PurchaseOrderLine } from '@/records/purchase-order';
import { isToReceive, lineDetail, remainingOf } from './order-lines';

interface OrderLineCardProps {
  line: PurchaseOrderLine;
  isBuyer: boolean;
  /** Whether goods can be received in the order's status. */
  isOpen: boolean;
  typed?: string;
  onType: (lineId: number, text: string) => void;
}

export function OrderLineCard({ line, isBuyer, isOpen, typed, onType }: OrderLineCardProps) {
  const { colors } = useTheme();
  return (
    <SurfaceCard>
      <Text variant="titleSmall">{line.title}</Text>
      <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
        {lineDetail(line)}
      </Text>
      {isBuyer && isToReceive(line) ? (
        <FormTextInput
          label="Receive qty"
          accessibilityLabel={`Receive qty of ${line.title}`}
          keyboardType="numeric"
          selectTextOnFocus
          disabled={!isOpen}
          value={typed ?? String(remainingOf(line))}
          onChangeText={(text) => onType(line.id, text)}
        />
      ) : null}
    </SurfaceCard>
  );
}
