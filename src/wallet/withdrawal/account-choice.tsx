import type { Href } from 'expo-router';
import { StyleSheet } from 'react-native';
import { Text } from 'react-native-paper';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { useBoolean } from '@/core/use-boolean';
import { AppButton } from '@/design/buttons/button';
import { ListRow } from '@/design/lists/list-row';
import { ListSection } from '@/design/lists/list-section';
import { ChoiceSheet } from '@/forms/choice-sheet';
import type { BankAccount } from '@/records/wallet';
import { maskAccountNumber } from '../wallet-values';

interface AccountChoiceProps {
  /** Payouts go to verified accounts only. */
  verified: BankAccount[];
  hasUnverified: boolean;
  chosen?: BankAccount;
  disabled: boolean;
  onChoose: (id: number) => void;
}

/** Chooses the bank account. The last digits tell two accounts at one bank apart. */
export function AccountChoice({ verified, hasUnverified, chosen, disabled, onChoose }: AccountChoiceProps) {
  const list = useBoolean();
  if (!chosen) {
    const go = (page: Href) => () => goTo(page);
    return (
      <ListSection title="Bank" surfaceStyle={styles.none}>
        <Text variant="bodyMedium">
          {hasUnverified ? 'Verify a bank account before requesting a payout.' : 'No verified bank accounts yet'}
        </Text>
        {hasUnverified ? (
          <AppButton mode="outlined" onPress={go(APP_ROUTES.orgWalletBankAccounts)}>
            Bank Accounts
          </AppButton>
        ) : null}
        <AppButton mode="outlined" onPress={go(APP_ROUTES.orgWalletBankAccountAdd)}>
          Add bank account
        </AppButton>
      </ListSection>
    );
  }
  return (
    <ListSection title="Bank">
      <ListRow
        icon="business-outline"
        title={`${chosen.bank_name} · ${chosen.account_name}`}
        description={maskAccountNumber(chosen.account_number)}
        onPress={list.onTrue}
        disabled={disabled}
        last
      />
      {list.value ? (
        <ChoiceSheet
          title="Bank"
          choices={verified.map(({ id, bank_name, account_name, account_number, is_default }) => ({
            value: id,
            label: is_default ? `${bank_name} (Default)` : bank_name,
            description: `${maskAccountNumber(account_number)} · ${account_name}`,
            icon: 'business-outline',
          }))}
          current={chosen.id}
          onChoose={(id) => {
            onChoose(id);
            list.onFalse();
          }}
          onClose={list.onFalse}
        />
      ) : null}
    </ListSection>
  );
}

const styles = StyleSheet.create({ none: { paddingVertical: 16, gap: 12 } });
