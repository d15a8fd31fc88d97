import { useRouter } from 'expo-router';
import { useRef, useState } from 'react';
import { StyleSheet, type TextInput, View } from 'react-native';
import { Divider, Text } from 'react-native-paper';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { failureText, isNetworkError, toApiError } from '@/core/requests/api-error';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { useSingleAction } from '@/core/use-single-action';
import { AppButton } from '@/design/buttons/button';
import { KelvaroBrandLockup } from '@/design/pictures/brand-mark';
import { useTheme } from '@/design/theme/use-theme';
import { useSignIn, useSignInSession } from '@/device/sign-in-service';
import { TextField } from '@/forms/text-field';
import { AppForm, useAppForm } from '@/forms/use-app-form';
import {
  type AuthFieldErrors,
  getAuthErrorMessage,
  getAuthErrorSummary,
  getAuthFieldErrors,
  getEmailValidationMessage,
  getPasswordValidationMessage,
  isVerificationAlreadyVerifiedError,
  withFieldError,
} from './auth-errors';
import { AuthMessage, AuthPage } from './auth-page';
import { backendFailureText } from './backend-failure-text';
import { endOldSession } from './end-old-session';
import { PasswordField } from './password-field';
import { TextAction, TextLink } from './text-link';
import { VerificationCodeField } from './verification-code-field';

const STRATEGY = 'reset_password_email_code';
const STEPS = ['request', 'verify', 'reset'] as const;
type Step = (typeof STEPS)[number];

const EMAIL_NAMES = { identifier: 'email', email_address: 'email', email: 'email' };

type Message = { text: string; isError: boolean };
const NO_MESSAGE: Message = { text: '', isError: false };

/** For a forgotten password: the user proves an e-mailed code, then sets a new password. */
export function ResetPasswordScreen() {
  const router = useRouter();
  const { dark, colors } = useTheme();
  const { showSnackbar } = useAlertOperations();
  const { isLoaded, signIn, setActive } = useSignIn();
  const session = useSignInSession();
  const [step, setStep] = useState<Step>('request');
  const [message, setMessage] = useState(NO_MESSAGE);
  const [fieldErrors, setFieldErrors] = useState<AuthFieldErrors>({});
  const confirmInput = useRef<TextInput>(null);

  const clear = () => {
    setMessage(NO_MESSAGE);
    setFieldErrors({});
  };
  const showMessage = (text: string) => setMessage({ text, isError: false });
  const showError = (names: Record<string, string>, fallback: string) => (error: unknown) => {
    const fields = getAuthFieldErrors(error, names);
    setFieldErrors(fields);
    setMessage({ text: getAuthErrorSummary(error, fields, backendFailureText(error, fallback)), isError: true });
  };
  const advance = (next: Step, text: string) => {
    setStep(next);
    showMessage(text);
  };

  const sendCode = async (email: string) => {
    await endOldSession(session);
    await signIn?.create({ strategy: STRATEGY, identifier: email.trim() });
  };

  const [emailForm, emailFields] = useAppForm(
    { email: '' },
    {
      onChange: clear,
      onSubmit: async ({ email }) => {
        clear();
        await sendCode(email).then(
          () => advance('verify', 'Check your email for the reset code.'),
          showError(EMAIL_NAMES, 'Unable to send reset code. Please check the email and try again.'),
        );
      },
    },
  );

  const [codeForm, codeFields] = useAppForm(
    { code: '' },
    {
      onChange: clear,
      onSubmit: async ({ code }) => {
        clear();
        const goOn = () => advance('reset', 'Code verified. Enter new password.');
        const fail = showError({ code: 'code' }, 'Unable to verify that code. Please try again.');
        await signIn
          ?.attemptFirstFactor({ strategy: STRATEGY, code })
          // An earlier try was accepted, but its answer got lost.
          .then(goOn, (error) => (isVerificationAlreadyVerifiedError(error) ? goOn() : fail(error)));
      },
    },
  );

  /** Signs in after the reset. After a failure the user signs in by hand, since the new password is already set. */
  const signInAfterReset = async (sessionId: string | null) => {
    const isSignedIn =
      sessionId !== null &&
      setActive !== undefined &&
      (await setActive({ session: sessionId }).then(
        () => true,
        () => false,
      ));
    // Shown as a snackbar, so that it outlives this screen.
    const message = isSignedIn ? 'Password updated.' : 'Password updated. Please sign in with your new password.';
    showSnackbar({ message, variant: 'success' });
    router.replace(isSignedIn ? APP_ROUTES.appIndex : APP_ROUTES.signIn);
  };

  const showPasswordError = (error: unknown) => {
    const fallback = 'Unable to reset password. Please try again.';
    if (isNetworkError(error)) setMessage({ text: failureText(toApiError(error), fallback), isError: true });
    else showError({ password: 'newPassword' }, fallback)(error);
  };

  const [passwordForm, passwordFields] = useAppForm(
    { newPassword: '', confirmPassword: '' },
    {
      onChange: () => setMessage(NO_MESSAGE),
      onSubmit: async ({ newPassword }) => {
        clear();
        await signIn
          ?.resetPassword({ password: newPassword })
          .then(
            ({ status, createdSessionId }) => signInAfterReset(status === 'complete' ? createdSessionId : null),
            showPasswordError,
          );
      },
    },
  );

  const { email } = emailForm.values;
  const forms = { request: emailForm, verify: codeForm, reset: passwordForm };
  const [submit, isSubmitting] = useSingleAction(async () => {
    if (isLoaded && signIn) await forms[step].submit();
  });
  const [resendResetCode, isResending] = useSingleAction(async () => {
    if (!isLoaded || !signIn || !email) return;
    setMessage(NO_MESSAGE);
    await sendCode(email).then(
      () => showMessage('A new reset code has been sent.'),
      (error) => {
        const fallback = 'Unable to resend reset code. Please try again.';
        setMessage({ text: getAuthErrorMessage(error, backendFailureText(error, fallback)), isError: true });
      },
    );
  });
  const isBusy = isSubmitting || isResending;

  const emailField = emailFields.email('email', {
    required: true,
    label: 'Email',
    validate: getEmailValidationMessage,
  });
  const code = codeFields.numberText('code', {
    required: true,
    minLength: 6,
    maxLength: 6,
    label: 'Verification code',
  });
  const newPassword = passwordFields.password('newPassword', {
    required: true,
    minLength: 8,
    label: 'New password',
    validate: getPasswordValidationMessage,
  });
  const confirmPassword = passwordFields.password('confirmPassword', {
    required: true,
    label: 'Confirm password',
    validate: (text, values) => (text === values.newPassword ? undefined : 'Passwords do not match.'),
  });

  const heading = (title: string, text: string) => (
    <View>
      <Text variant="titleMedium" accessibilityRole="header">
        {title}
      </Text>
      <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
        {text}
      </Text>
    </View>
  );
  const button = (label: string, busyLabel: string) => (
    <AppButton mode="contained" size="lg" loading={isSubmitting} disabled={isBusy} onPress={submit}>
      {isSubmitting ? busyLabel : label}
    </AppButton>
  );

  const steps = {
    request: (
      <AppForm {...emailForm.formProps}>
        {heading(
          'Step 1: Request reset code',
          'Enter the email you used for your account. We will send a one-time verification code.',
        )}
        <TextField
          {...withFieldError(emailField, fieldErrors.email)}
          label={undefined}
          placeholder="Enter your email"
          editable={!isBusy}
          onSubmitEditing={submit}
        />
        {button('Send reset code', 'Requesting...')}
      </AppForm>
    ),
    verify: (
      <AppForm {...codeForm.formProps}>
        {heading('Step 2: Verify your code', `We sent a verification code to ${email}. Enter it below to continue.`)}
        <VerificationCodeField
          {...withFieldError(code, fieldErrors.code)}
          label={undefined}
          placeholder="Enter verification code"
          editable={!isBusy}
          onSubmitEditing={submit}
        />
        {button('Verify code', 'Verifying...')}
        <View style={styles.resend}>
          <TextAction label="Resend code" disabled={isBusy} onPress={resendResetCode} />
        </View>
      </AppForm>
    ),
    reset: (
      <AppForm {...passwordForm.formProps}>
        {heading('Step 3: Set new password', 'Create a strong password you have not used before.')}
        <PasswordField
          {...withFieldError(newPassword, fieldErrors.newPassword)}
          onChangeText={(text) => {
            setFieldErrors({});
            newPassword.onChangeText(text);
          }}
          label={undefined}
          autoComplete="new-password"
          placeholder="Enter new password"
          editable={!isBusy}
          returnKeyType="next"
          submitBehavior="submit"
          onSubmitEditing={() => confirmInput.current?.focus()}
        />
        <PasswordField
          {...confirmPassword}
          ref={confirmInput}
          label={undefined}
          autoComplete="new-password"
          placeholder="Confirm new password"
          helperText="Confirm your new password."
          editable={!isBusy}
          onSubmitEditing={submit}
        />
        {button('Reset password', 'Updating...')}
      </AppForm>
    ),
  };

  return (
    <AuthPage
      head={<KelvaroBrandLockup markSize={52} wordmarkWidth={132} gap={10} reversed={dark} />}
      title="Reset your password"
      intro="Complete the secure 3-step flow to regain access to your account."
      card={
        <>
          <View style={styles.bars} accessibilityLabel={`Step ${STEPS.indexOf(step) + 1} of 3`}>
            {STEPS.map((name, index) => {
              const isReached = index <= STEPS.indexOf(step);
              return (
                <View
                  key={name}
                  style={[styles.bar, { backgroundColor: isReached ? colors.primary : colors.surfaceVariant }]}
                />
              );
            })}
          </View>
          {steps[step]}
          <AuthMessage {...message} />
          <Divider />
          <TextLink href={APP_ROUTES.signIn} style={styles.back}>
            Back to sign in
          </TextLink>
        </>
      }
    />
  );
}

const styles = StyleSheet.create({
  bars: { flexDirection: 'row', justifyContent: 'center', gap: 8 },
  bar: { width: 40, height: 6, borderRadius: 3 },
  resend: { alignItems: 'center' },
  back: { textAlign: 'center' },
});
