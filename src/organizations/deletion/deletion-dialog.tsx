import { useRouter } from 'expo-router';
import { useState } from 'react';
import { Alert } from 'react-native';
import { Text } from 'react-native-paper';
import { getAuthErrorMessage } from '@/auth/auth-errors';
import { backendFailureText } from '@/auth/backend-failure-text';
import { PasswordField } from '@/auth/password-field';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { reportFailure } from '@/core/alerts/report-failure';
import { useLocalAuth } from '@/core/session/auth-context';
import { useSingleAction } from '@/core/use-single-action';
import { useSignInSession } from '@/device/sign-in-service';
import { NamedConfirmation } from '@/forms/named-confirmation';
import { FormTextInput } from '@/forms/text-input';
import type { Organization } from '@/records/organization';
import { useOrg } from '../use-org';
import { cleanupDeletedOrganization } from './local-cleanup';
import { completeClerkDestructiveReauth } from './reauth';

const FAILED = 'Failed to verify and delete organization.';

interface DeletionDialogProps {
  org: Organization;
  visible: boolean;
  onClose: () => void;
  /** Called with the id when the deletion starts, and without it if the deletion fails. */
  setDeletingId: (orgId?: number) => void;
}

/** Deletes the organization after its name was typed and the user verified again. */
export function DeletionDialog({ org, visible, onClose, setDeletingId }: DeletionDialogProps) {
  const { showResponseAlert, showSnackbar } = useAlertOperations();
  const { user, reverification, getToken } = useSignInSession();
  const deleteOrganization = useOrganizationDeletion();
  const [password, setPassword] = useState('');
  const [code, setCode] = useState('');
  const [isCodeSent, setCodeSent] = useState(false);
  const name = org.name.trim() || 'organization';
  const passwordEnabled = user?.hasPassword !== false;

  function close() {
    setPassword('');
    setCode('');
    setCodeSent(false);
    onClose();
  }

  /** Returns the token for the deletion, or nothing if a code was e-mailed first. */
  async function verify(): Promise<string | undefined> {
    const outcome = await completeClerkDestructiveReauth({
      session: reverification,
      passwordEnabled,
      password,
      emailAddressId: user?.emailAddressId ?? '',
      emailCode: code,
    });
    if (outcome === 'code_sent') {
      setCodeSent(true);
      const message = 'Enter the code sent to your email, then verify and delete.';
      showResponseAlert({ title: 'Verification code sent', message, variant: 'success' });
      return undefined;
    }
    const token = await getToken();
    if (!token) throw new Error('Unable to verify your account session.');
    return token;
  }

  const [verifyAndDelete, isRunning] = useSingleAction(async () => {
    let token: string | undefined;
    try {
      token = await verify();
    } catch (error) {
      const message = error instanceof Error ? error.message : FAILED;
      Alert.alert('Error', getAuthErrorMessage(error, backendFailureText(error, message)));
      close();
      return;
    }
    if (!token) return;
    setDeletingId(org.id);
    close();
    try {
      await deleteOrganization(org, token);
      showSnackbar({ title: 'Deleted', message: `${name} has been deleted.`, variant: 'success' });
    } catch (error) {
      reportFailure(error, FAILED, 'Error');
      setDeletingId(undefined);
    }
  });

  return (
    <NamedConfirmation
      visible={visible}
      onClose={close}
      title="Delete Organization"
      icon="delete-outline"
      description={`This permanently deletes ${name}.`}
      sideEffects={[
        'All stores and store data in this organization will be removed.',
        'All members, roles, and organization settings will be deleted.',
        'This action cannot be undone.',
      ]}
      consent="I understand this organization deletion is permanent."
      name={name}
      lacks={
        passwordEnabled
          ? !password.trim() && 'Your account password is missing.'
          : isCodeSent && !code.trim() && 'The code from your email is missing.'
      }
      confirmLabel={passwordEnabled || isCodeSent ? 'Verify & Delete' : 'Send code'}
      isRunning={isRunning}
      onConfirm={() => void verifyAndDelete()}
    >
      {passwordEnabled ? (
        <PasswordField
          title="Account password"
          required
          placeholder="Enter account password"
          value={password}
          onChangeText={setPassword}
        />
      ) : (
        <Text variant="bodyMedium">
          This account uses Google sign-in. We will send a verification code to your email.
        </Text>
      )}
      {isCodeSent ? (
        <FormTextInput
          title="Email verification code"
          required
          placeholder="Enter verification code"
          keyboardType="number-pad"
          value={code}
          onChangeText={setCode}
        />
      ) : null}
    </NamedConfirmation>
  );
}

const logFailure = (error: unknown) =>
  console.warn('[organizations] After a deletion:', error instanceof Error ? error.message : error);

/** Deletes an organization and opens the start page. Failures after the deletion are only logged. */
function useOrganizationDeletion() {
  const router = useRouter();
  const { refetchUser } = useLocalAuth();
  const { deleteOrg } = useOrg();

  return async ({ id, name, stores }: Organization, reauthToken: string): Promise<void> => {
    await deleteOrg(id, { confirmation: name.trim(), reauthToken });
    const storeIds = (stores ?? []).map((store) => store.id);
    await cleanupDeletedOrganization(id, storeIds).catch(logFailure);
    await refetchUser().catch(logFailure);
    router.replace('/');
  };
}
