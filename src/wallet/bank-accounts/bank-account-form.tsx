import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { useLeavePage } from '@/core/routes/leave-page';
import { useReportedWrite } from '@/core/use-reported-write';
import { AppButton } from '@/design/buttons/button';
import { AppSurface } from '@/design/cards/surface';
import { StatusBadge } from '@/design/texts/chip';
import { useTheme } from '@/design/theme/use-theme';
import { ListInput } from '@/forms/list-input';
import { SelectInput } from '@/forms/select-input';
import { FormTextInput } from '@/forms/text-input';
import { FormPage } from '@/pages/form-page';
import { refreshOf } from '@/pages/page';
import { useSaveForm } from '@/pages/use-save-form';
import type { BankAccount, PaymentBank } from '@/records/wallet';
import { useCreateBankAccount, useUpdateBankAccount } from '../queries';
import { useWalletHeader } from '../wallet-kit';
import { validateAccountNumber } from '../wallet-values';
import { usePaymentBanks, useResolveBankAccount } from './payment-queries';
import {
  bankAccountWritePayload,
  bankVerificationLabel,
  bankVerificationState,
  isBankNameResolved,
  isBankPayoutVerified,
  shouldPersistBankVerification,
  VERIFICATION_TONES,
} from './verification';

const NOTES = {
  add: 'Paystack fills the legal name first. Payout verification is persisted only when you save (resolve with bank_account_id).',
  edit: 'Changing bank or account number clears payout verification. Resolve the new name, then save so Paystack can persist it.',
};

const NO_NAME = 'Could not verify this bank account';
const NOT_VERIFIED = 'Paystack could not verify this bank account. It cannot be used for payouts yet.';

const valuesOf = (account?: BankAccount) => ({
  bank_code: account?.bank_code ?? '',
  account_number: account?.account_number ?? '',
  /** Filled in by the payment provider, never typed. */
  account_name: account?.account_name ?? '',
  payoutVerified: isBankPayoutVerified(account),
  is_default: account?.is_default ?? false,
});

/** Set when the bank or the number changes. */
const NO_HOLDER = { account_name: '', payoutVerified: false };

/** Includes the stored bank if it has left the provider's list. */
function banksFor(account: BankAccount | undefined, banks: PaymentBank[] = []) {
  const listed = banks.map(({ name, code }) => ({ label: name, value: code }));
  if (!account?.bank_code || banks.some(({ code }) => code === account.bank_code)) return listed;
  return [{ label: account.bank_name, value: account.bank_code }, ...listed];
}

export function BankAccountForm({ account }: { account?: BankAccount }) {
  const { colors } = useTheme();
  const leavePage = useLeavePage(APP_ROUTES.orgWalletBankAccounts);
  const banks = usePaymentBanks();
  const options = banksFor(account, banks.data);
  const create = useCreateBankAccount();
  const update = useUpdateBankAccount();
  const resolve = useResolveBankAccount();

  /** Stores the account, and has the payment provider verify it for payouts. */
  async function save(values: ReturnType<typeof valuesOf>) {
    const draft = bankAccountWritePayload({
      ...values,
      bank_name: options.find(({ value }) => value === values.bank_code)?.label ?? '',
      account_number: values.account_number.trim(),
    });
    const identityChanged = account?.bank_code !== draft.bank_code || account.account_number !== draft.account_number;
    const mustVerify = shouldPersistBankVerification(identityChanged, isBankPayoutVerified(account));
    const stored = await (account ? update.mutateAsync({ id: account.id, payload: draft }) : create.mutateAsync(draft));
    if (!mustVerify) return;
    const { id, account_number, bank_code, bank_name } = stored;
    const found = await resolve.mutateAsync({ account_number, bank_code, bank_account_id: id, bank_name });
    if (!isBankPayoutVerified(found)) throw new Error(NOT_VERIFIED);
  }

  const { f, form, ...saving } = useSaveForm({
    start: valuesOf(account),
    save,
    done: { message: account ? 'Bank account updated' : 'Bank account added' },
    onSaved: leavePage,
    failed: { message: 'Failed to save bank account' },
  });
  const { values } = form;
  const setHolder = (changes: Partial<typeof values>) => form.setValues((now) => ({ ...now, ...changes }));

  const [runResolve, isResolving] = useReportedWrite(
    async () => {
      setHolder(NO_HOLDER);
      const asked = { account_number: values.account_number.trim(), bank_code: values.bank_code };
      const found = await resolve.mutateAsync(asked);
      if (!isBankNameResolved(found)) throw new Error(NO_NAME);
      setHolder({ account_name: found.account_name.trim() });
    },
    {
      done: { message: 'Account name resolved. Verification is persisted when you save.' },
      failed: { message: NO_NAME },
    },
  );

  const bank = f.raw<string>('bank_code', { validate: (code) => Boolean(code) || 'Select a bank' });
  const number = f.text('account_number', {
    validate: (typed) => validateAccountNumber(typed) || 'Invalid account number',
  });
  const holder = f.text('account_name', {
    validate: (name) => Boolean(name) || 'Resolve the account name with Paystack before saving',
  });
  const verification = bankVerificationState(values.payoutVerified, isBankNameResolved(values));
  const canLookUp = Boolean(values.bank_code) && validateAccountNumber(values.account_number);

  return (
    <FormPage
      title={account ? 'Edit Bank' : 'Add Bank'}
      header={useWalletHeader()}
      form={{ ...saving, form }}
      refresh={refreshOf([banks])}
      // Saving an unverified account without a change has it verified.
      action={{ label: account ? 'Save' : 'Add', leadsOn: Boolean(account) && !isBankPayoutVerified(account) }}
    >
      <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
        {account ? NOTES.edit : NOTES.add}
      </Text>
      <AppSurface gap={16}>
        <SelectInput
          label="Bank"
          placeholder="Search bank..."
          searchable
          border
          options={options}
          query={banks}
          helperText={
            banks.isError
              ? 'Could not load banks. Pull to refresh or try again later.'
              : 'Select your bank from the list'
          }
          {...bank}
          disabled={isResolving}
          onChange={(code: string) => {
            bank.onChange(code);
            setHolder(NO_HOLDER);
          }}
        />
        <FormTextInput
          title="Account number"
          placeholder="Enter your account number"
          {...number}
          disabled={isResolving}
          keyboardType="number-pad"
          onChangeText={(typed) => {
            number.onChangeText(typed);
            setHolder(NO_HOLDER);
          }}
        />
        <FormTextInput title="Account name" placeholder="Resolved after name lookup" editable={false} {...holder} />
        <View style={styles.lookup}>
          <StatusBadge label={bankVerificationLabel(verification)} tone={VERIFICATION_TONES[verification]} />
          <AppButton
            mode="outlined"
            loading={isResolving}
            disabled={!canLookUp || isResolving || saving.isSaving}
            onPress={() => void runResolve()}
          >
            Resolve name
          </AppButton>
        </View>
      </AppSurface>
      <AppSurface padding={{ horizontal: 16 }}>
        <ListInput items={[{ name: 'is_default', title: 'Set as default' }]} data={values} onChange={form.setField} />
      </AppSurface>
    </FormPage>
  );
}

const styles = StyleSheet.create({
  lookup: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
});
