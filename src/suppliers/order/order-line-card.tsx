import { memo } from 'react';
import { Text } from 'react-native-paper';
import { SurfaceCard } from '@/design/area-kit';
import { useTheme } from '@/design/theme/use-theme';
import { FormTextInput } from '@/forms/text-input';
import type { PurchaseOrderLine } from '@/records/purchase-order';
import { hasBox, lineDetail, receiveNote, remainingOf } from './order-lines';

interface OrderLineCardProps {
  line: PurchaseOrderLine;
  /** Shows the buyer's box for what has arrived. */
  isBuyer: boolean;
  isOpen: boolean;
  /** What is in the boxes has been sent. */
  isLocked: boolean;
  typed?: string;
  onType: (lineId: number, text: string) => void;
}

/** By hand: a key in one box would else draw the lines of a long order anew, all of them. */
export const OrderLineCard = memo(function OrderLineCard(props: OrderLineCardProps) {
  const { line, isBuyer, isOpen, isLocked, typed, onType } = props;
  const { colors } = useTheme();
  return (
    <SurfaceCard>
      <Text variant="titleSmall">{line.title}</Text>
      <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
        {lineDetail(line)}
      </Text>
      {isBuyer && hasBox(line, typed) ? (
        <FormTextInput
          label="Receive qty"
          accessibilityLabel={`Receive qty of ${line.title}`}
          keyboardType="numeric"
          selectTextOnFocus
          disabled={!isOpen || isLocked}
          value={typed ?? String(remainingOf(line))}
          onChangeText={(text) => onType(line.id, text)}
          helperText={isOpen ? receiveNote(line, typed) : undefined}
        />
      ) : null}
    </SurfaceCard>
  );
});
