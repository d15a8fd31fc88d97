import { View } from 'react-native';
import { Text } from 'react-native-paper';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { AppButton } from '@/design/buttons/button';
import { useTheme } from '@/design/theme/use-theme';
import { NumberInput } from '@/forms/number-input';
import { useNextField } from '@/forms/use-next-field';
import { StepIntro, type StepProps } from './step';
import { pricesFromCost } from './variant-draft';

/** The third step: the first prices. They are edited in `PriceEditDialog`. */
export function PricesStep({ f, form, product }: StepProps) {
  const { price_type, use_price_calculator } = product;
  const { price } = form.values;
  const isVariable = price_type === 'variable';
  const [first, second, third] = useNextField(isVariable ? 3 : 2);
  return (
    <>
      <StepIntro
        title="Variant Prices"
        text="Set the variant current cost price, final or last price and/or the initial or calling price."
      />
      <Text variant="bodyMedium">{`Prices are ${price_type}.`}</Text>
      <NumberInput
        {...first}
        placeholder="0.00"
        autoFocus={price.cost === ''}
        helperText="Current purchase price of this variant"
        {...f.decimalText('price.cost', {
          label: 'Cost price',
          required: true,
          validate: (cost) => Number(cost) >= 0 || 'Cost price cannot be negative.',
        })}
      />
      {use_price_calculator ? <Calculator form={form} product={product} /> : null}
      <NumberInput
        {...second}
        placeholder="0.00"
        helperText="How much are you selling last?"
        {...f.decimal('price.final', {
          label: 'Final price',
          required: true,
          validate: (final, { price }) =>
            Number(final) >= Number(price.cost) || 'Final price cannot be less than cost price.',
        })}
      />
      {isVariable ? (
        <NumberInput
          {...third}
          placeholder="0.00"
          helperText="The initial price you will naturally call to customers"
          {...f.decimal('price.initial', {
            label: 'Initial price',
            required: true,
            validate: (initial, { price }) =>
              Number(initial) >= Number(price.final) || 'Initial price cannot be less than final price.',
          })}
        />
      ) : null}
    </>
  );
}

function Calculator({ form, product }: Pick<StepProps, 'form' | 'product'>) {
  const { colors } = useTheme();
  const { setAlert } = useAlertOperations();
  const { final, initial } = product.price_calculator;
  const cost = Number(form.values.price.cost) || 0;

  const calculate = () => {
    const prices = pricesFromCost(cost, product);
    if (prices) form.setField('price', { ...form.values.price, ...prices });
    else setAlert({ message: 'Set valid price calculator multipliers in the product form.', variant: 'error' });
  };

  return (
    <View style={{ gap: 4 }}>
      <AppButton mode="tonal" icon="calculator-variant" disabled={!cost} onPress={calculate}>
        Calculate prices
      </AppButton>
      <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
        {cost
          ? `Uses product price calculator and the current cost price to calculate final and initial price.\nFinal price multiplier is ${final}, and initial price multiplier is ${initial}`
          : 'Provide cost price to use price calculator.'}
      </Text>
    </View>
  );
}
