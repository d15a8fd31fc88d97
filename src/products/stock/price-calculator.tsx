import { Divider, Text } from 'react-native-paper';
import { useAppSettings } from '@/core/display-settings';
import { roundMoney } from '@/core/formats/money';
import { AppButton } from '@/design/buttons/button';
import { AppSurface } from '@/design/cards/surface';
import { AppSectionHeader } from '@/design/texts/section-header';
import { ValueRow } from '@/design/texts/value-row';
import { useTheme } from '@/design/theme/use-theme';

type PriceCalculatorProps = {
  /** NaN while no number is entered. */
  cost: number;
  multipliers: { initial: number; final: number };
  disabled: boolean;
  onApply: (prices: { initial: string; final: string }) => void;
};

/** The prices that the product's multipliers give for a cost. */
export function PriceCalculator({ cost, multipliers, disabled, onApply }: PriceCalculatorProps) {
  const { colors } = useTheme();
  const { formatAmount } = useAppSettings();
  const { initial, final } = multipliers;
  const priceWith = (multiplier: number) => roundMoney(cost * multiplier);
  const sum = (multiplier: number) => `${formatAmount(cost)} × ${multiplier} = ${formatAmount(priceWith(multiplier))}`;

  const apply = () => {
    if (initial && final) onApply({ initial: String(priceWith(initial)), final: String(priceWith(final)) });
  };

  return (
    <AppSurface gap={12}>
      <AppSectionHeader title="Price Calculator" />
      <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
        Price calculator can help you simplify price calculations based on the cost price and the chosen price
        multipliers.
      </Text>
      <ValueRow label="Initial Price Multiplier" value={initial} />
      <ValueRow label="Final Price Multiplier" value={final} />
      <Divider />
      <ValueRow label="Initial Price" value={sum(initial)} />
      <ValueRow label="Final Price" value={sum(final)} />
      <AppButton mode="outlined" size="sm" disabled={!cost || disabled} onPress={apply}>
        Apply calculated prices
      </AppButton>
    </AppSurface>
  );
}
