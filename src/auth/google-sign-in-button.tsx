import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { withSystemPrompt } from '@/core/lock/foreground-lock';
import { useLocalAuth } from '@/core/session/auth-context';
import { useSingleAction } from '@/core/use-single-action';
import { Touchable } from '@/design/buttons/touchable';
import { IonGlyph } from '@/design/pictures/glyph';
import { useTheme } from '@/design/theme/use-theme';
import { inAppBrowser } from '@/device/in-app-browser';
import { useSignInSession, useSingleSignOn } from '@/device/sign-in-service';
import { getAuthErrorMessage } from './auth-errors';
import { AuthMessage } from './auth-page';
import { backendFailureText } from './backend-failure-text';
import { endOldSession } from './end-old-session';

inAppBrowser.completePendingSignOn();

/** Has the browser ready before the user asks for it. */
function useWarmUpBrowser() {
  useEffect(() => {
    void inAppBrowser.warmUp();
    return () => void inAppBrowser.coolDown();
  }, []);
}

export default function GoogleSignInButton() {
  const { colors } = useTheme();
  const { login } = useLocalAuth();
  const session = useSignInSession();
  const { startSSOFlow } = useSingleSignOn();
  const [error, setError] = useState('');
  useWarmUpBrowser();

  const signIn = async () => {
    await endOldSession(session);
    const { createdSessionId, setActive } = await withSystemPrompt(() => startSSOFlow({ strategy: 'oauth_google' }));
    if (!createdSessionId || !setActive) {
      setError('Google sign-in was not completed. Please try again.');
      return;
    }
    await setActive({ session: createdSessionId });
    await login(true);
  };
  const [press, isBusy] = useSingleAction(async () => {
    setError('');
    await signIn().catch((failure) => {
      const fallback = 'Unable to sign in with Google. Please try again.';
      setError(getAuthErrorMessage(failure, backendFailureText(failure, fallback)));
    });
  });

  return (
    <View>
      <Touchable disabled={isBusy} onPress={press} style={[styles.button, { borderColor: colors.outline }]}>
        <IonGlyph name="logo-google" size={20} color="#EA4335" />
        <Text variant="labelLarge">{isBusy ? 'Connecting to Google...' : 'Continue with Google'}</Text>
      </Touchable>
      <AuthMessage text={error} />
    </View>
  );
}

const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
    minHeight: 48,
    borderWidth: 1,
    borderRadius: 24,
  },
});
