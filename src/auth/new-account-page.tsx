import { useRef, useState } from 'react';
import { Alert, type ScrollView, StyleSheet, type TextInput, View } from 'react-native';
import { HelperText, Text } from 'react-native-paper';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { useSingleAction } from '@/core/use-single-action';
import { AppButton } from '@/design/buttons/button';
import { CheckBox } from '@/design/buttons/check-box';
import { useTheme } from '@/design/theme/use-theme';
import { links } from '@/device/links';
import { settings } from '@/device/settings';
import type { SignUpKit } from '@/device/sign-in-calls';
import { useSignInSession } from '@/device/sign-in-service';
import { AppForm, useAppForm } from '@/forms/use-app-form';
import type { PolicySlug } from '@/records/policy';
import {
  type AuthFieldErrors,
  getAuthErrorSummary,
  getAuthFieldErrors,
  getEmailValidationMessage,
  getPasswordValidationMessage,
  withFieldError,
} from './auth-errors';
import { AuthMark, AuthMessage, AuthPage } from './auth-page';
import { backendFailureText } from './backend-failure-text';
import { EmailField } from './email-field';
import { endOldSession } from './end-old-session';
import { PasswordField } from './password-field';
import { TextAction, TextLink } from './text-link';

const FIELD_NAMES = { email_address: 'emailAddress', emailAddress: 'emailAddress', password: 'password' };

async function openPolicyLink(slug: PolicySlug): Promise<void> {
  const url = `${settings.apiBaseUrl}/policies/${slug}/view`;
  try {
    if (await links.canOpen(url)) await links.open(url);
    else Alert.alert('Unavailable', 'Unable to open policy link on this device.');
  } catch {
    Alert.alert('Unavailable', 'Unable to open policy link right now.');
  }
}

function Consent({
  isGiven,
  error,
  onChange,
}: {
  isGiven: boolean;
  error: string;
  onChange: (given: boolean) => void;
}) {
  return (
    <View>
      <View style={styles.consent}>
        <CheckBox label="I agree to the Terms of Service and Privacy Policy" checked={isGiven} onChange={onChange} />
        <Text variant="bodyMedium" onPress={() => onChange(!isGiven)} style={styles.sentence}>
          I agree to the <TextAction inSentence label="Terms of Service" onPress={() => void openPolicyLink('terms')} />{' '}
          and <TextAction inSentence label="Privacy Policy" onPress={() => void openPolicyLink('privacy')} />.
        </Text>
      </View>
      <HelperText type={error ? 'error' : 'info'} visible padding="none" accessibilityLiveRegion="polite">
        {error || 'You must agree before creating your account.'}
      </HelperText>
    </View>
  );
}

export function NewAccountPage({ kit, onCodeSent }: { kit: SignUpKit; onCodeSent: (email: string) => void }) {
  const { colors } = useTheme();
  const session = useSignInSession();
  const [fieldErrors, setFieldErrors] = useState<AuthFieldErrors>({});
  const [summary, setSummary] = useState('');
  const [hasConsent, setHasConsent] = useState(false);
  const [consentError, setConsentError] = useState('');
  const scrollView = useRef<ScrollView>(null);
  const passwordInput = useRef<TextInput>(null);

  const clear = () => {
    setFieldErrors({});
    setSummary('');
  };
  const start = async (emailAddress: string, password: string) => {
    await endOldSession(session);
    await kit.signUp?.create({ emailAddress: emailAddress.trim(), password });
    await kit.signUp?.prepareEmailAddressVerification({ strategy: 'email_code' });
    onCodeSent(emailAddress);
  };

  const [form, f] = useAppForm(
    { emailAddress: '', password: '' },
    {
      scrollViewRef: scrollView,
      onChange: clear,
      onSubmit: async ({ emailAddress, password }) => {
        if (!kit.isLoaded) return;
        clear();
        setConsentError(hasConsent ? '' : 'Please agree to the Terms of Service and Privacy Policy to continue.');
        if (!hasConsent) return;
        await start(emailAddress, password).catch((error) => {
          const fields = getAuthFieldErrors(error, FIELD_NAMES);
          setFieldErrors(fields);
          const fallback = 'Unable to create account. Please check your details and try again.';
          setSummary(getAuthErrorSummary(error, fields, backendFailureText(error, fallback)));
        });
      },
    },
  );
  const [submit, isBusy] = useSingleAction(form.submit);

  const email = f.email('emailAddress', { required: true, label: 'Email', validate: getEmailValidationMessage });
  const password = f.password('password', {
    required: true,
    minLength: 8,
    label: 'Password',
    validate: getPasswordValidationMessage,
  });

  return (
    <AuthPage
      scrollViewRef={scrollView}
      head={<AuthMark />}
      title="Join Kelvaro"
      intro="Create your account and start managing your store better"
      footnote="Build your retail workflow with confidence."
      card={
        <AppForm {...form.formProps}>
          <View>
            <Text variant="titleLarge" accessibilityRole="header">
              Create Your Account
            </Text>
            <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
              Already have an account? <TextLink href={APP_ROUTES.signIn}>Sign In</TextLink>
            </Text>
          </View>
          <EmailField
            {...withFieldError(email, fieldErrors.emailAddress)}
            title="Email"
            editable={!isBusy}
            onSubmitEditing={() => passwordInput.current?.focus()}
          />
          <PasswordField
            {...withFieldError(password, fieldErrors.password)}
            ref={passwordInput}
            autoComplete="new-password"
            title="Password"
            placeholder="Enter your password"
            helperText="Must be at least 8 characters"
            editable={!isBusy}
            onSubmitEditing={submit}
          />
          <AuthMessage text={summary} />
          <AppButton
            mode="contained"
            size="lg"
            icon="account-plus-outline"
            loading={isBusy}
            disabled={isBusy}
            onPress={submit}
          >
            {isBusy ? 'Signing Up...' : 'Sign Up'}
          </AppButton>
          <Consent
            isGiven={hasConsent}
            error={consentError}
            onChange={(given) => {
              setHasConsent(given);
              setConsentError('');
            }}
          />
        </AppForm>
      }
    />
  );
}

const styles = StyleSheet.create({
  consent: { flexDirection: 'row', gap: 12 },
  sentence: { flex: 1 },
});
