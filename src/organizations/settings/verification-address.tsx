import { useAlertOperations } from '@/core/alerts/alert-context';
import { useResettableState } from '@/core/use-resettable-state';
import { AppButton } from '@/design/buttons/button';
import { TextInput } from '@/forms/text-input';
import type { PolicyProps } from './policies';

const EXAMPLE = 'https://receipts.example.com';

/** The address in the QR codes of receipts, where customers can verify them. */
export function VerificationAddress({ settings, saving, change }: PolicyProps) {
  const { showSnackbar } = useAlertOperations();
  const stored = settings.receipt_verification_base_url ?? '';
  const [typed, setTyped] = useResettableState(stored, stored);
  const address = typed.trim();
  const isSaving = saving.includes('receipt_verification_base_url');

  function save() {
    if (address === '' || /^https:\/\//i.test(address)) {
      change({ receipt_verification_base_url: address });
      return;
    }
    showSnackbar({
      title: 'Invalid verification URL',
      message: `Use a secure https:// URL, for example ${EXAMPLE}.`,
      variant: 'error',
    });
  }

  return (
    <>
      <TextInput
        label="Receipt verification base URL"
        value={typed}
        onChangeText={setTyped}
        placeholder={EXAMPLE}
        helperText="Public receipt QR links use this HTTPS address. Leave blank to disable Verification URL QR mode."
        editable={!isSaving}
        autoCapitalize="none"
        autoCorrect={false}
        keyboardType="url"
      />
      <AppButton mode="tonal" disabled={saving.length > 0 || address === stored} onPress={save}>
        {isSaving ? 'Saving...' : 'Save verification URL'}
      </AppButton>
    </>
  );
}
