import { StyleSheet, View } from 'react-native';
import { Divider, Text } from 'react-native-paper';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { useResettableState } from '@/core/use-resettable-state';
import { AppButton } from '@/design/buttons/button';
import { ChoiceChips } from '@/forms/choice-chips';
import { FieldNote } from '@/forms/field-frame';
import { QuantityInput } from '@/forms/quantity-input';
import type { PolicyProps } from './policies';

const PERIODS = [
  { label: '3M', title: '3 months', value: 90 },
  { label: '6M', title: '6 months', value: 180 },
  { label: '1Y', title: '1 year', value: 365 },
  { label: '2Y', title: '2 years', value: 730 },
  { label: '3Y', title: '3 years', value: 1095 },
];

const isWholeNumber = (value: number, min: number) => Number.isInteger(value) && value >= min;

/** The retention period of sales and the expiry thresholds of stock. */
export function BatchPolicy(policy: PolicyProps) {
  return (
    <View style={styles.column}>
      {policy.settings.auto_cleanup_old_sales ? (
        <>
          <SalesRetention {...policy} />
          <Divider />
        </>
      ) : null}
      <ExpiryThresholds {...policy} />
    </View>
  );
}

function SalesRetention({ settings, saving, change }: PolicyProps) {
  const stored = settings.sales_retention_days || 1095;
  const [days, setDays] = useResettableState(stored, stored);
  const isValid = isWholeNumber(days, 1);
  const period = PERIODS.find((preset) => preset.value === days)?.title ?? `${days} days`;
  return (
    <>
      <Text variant="titleSmall">Sales retention period</Text>
      <ChoiceChips options={PERIODS} value={days} onChange={setDays} />
      <FieldNote
        error={isValid ? undefined : 'Enter a valid whole number (minimum 1).'}
        helperText={`Sales older than ${period} are eligible for cleanup.`}
      />
      <FieldNote helperText="Before cleanup runs, records scheduled for removal will be emailed to your organization so you do not lose access to historical data." />
      <AppButton
        mode="contained"
        disabled={!isValid || days === stored || saving.length > 0}
        onPress={() => change({ sales_retention_days: days })}
      >
        {saving.includes('sales_retention_days') ? 'Saving...' : 'Save retention days'}
      </AppButton>
    </>
  );
}

function ExpiryThresholds({ settings, saving, change }: PolicyProps) {
  const { showSnackbar } = useAlertOperations();
  const { expiry_warning_threshold: storedWarning, expiry_critical_threshold: storedCritical } = settings;
  const [warning, setWarning] = useResettableState(storedWarning ?? 20, storedWarning);
  const [critical, setCritical] = useResettableState(storedCritical ?? 10, storedCritical);
  const thresholds = { expiry_warning_threshold: warning, expiry_critical_threshold: critical };
  const isStored = warning === storedWarning && critical === storedCritical;
  const isSaving = saving.includes('expiry_warning_threshold');
  const field = { data: thresholds, max: 100, disabled: isSaving };

  function save() {
    if (isWholeNumber(warning, 0) && isWholeNumber(critical, 0)) {
      change(thresholds);
      return;
    }
    showSnackbar({
      title: 'Invalid expiry thresholds',
      message: 'Enter whole numbers equal to or greater than 0.',
      variant: 'error',
    });
  }

  return (
    <>
      <Text variant="titleSmall">Product Expiry thresholds</Text>
      <QuantityInput
        name="expiry_warning_threshold"
        label="Warning threshold"
        onChange={(_, value) => setWarning(value)}
        {...field}
      />
      <QuantityInput
        name="expiry_critical_threshold"
        label="Critical threshold"
        onChange={(_, value) => setCritical(value)}
        {...field}
      />
      <FieldNote helperText="Thresholds are used when inventory batches have expiry dates. Values are percentages of shelf life before the batch expires." />
      <AppButton mode="contained" disabled={saving.length > 0 || isStored} onPress={save}>
        {isSaving ? 'Saving...' : 'Save expiry thresholds'}
      </AppButton>
    </>
  );
}

const styles = StyleSheet.create({
  column: { paddingVertical: 16, gap: 12 },
});
