import { ClerkProvider, isClerkAPIResponseError, useAuth, useClerk, useSSO, useUser } from '@clerk/expo';
import { useSignIn as useKitSignIn, useSignUp as useKitSignUp } from '@clerk/expo/legacy';
import { resourceCache } from '@clerk/expo/resource-cache';
import { tokenCache } from '@clerk/expo/token-cache';
import { makeRedirectUri } from 'expo-auth-session';
import type { ReactNode } from 'react';
import { settings } from './settings';
import type { SetActive, SignInKit, SignInSession, SignUpKit, SingleSignOn } from './sign-in-calls';

/** The kit of the sign-in service. It keeps its tokens in the secure store, and what it needs to start offline. */
export function SignInServiceProvider({ children }: { children: ReactNode }) {
  return (
    <ClerkProvider
      publishableKey={settings.clerkPublishableKey}
      tokenCache={tokenCache}
      __experimental_resourceCache={resourceCache}
    >
      {children}
    </ClerkProvider>
  );
}

/** Without an answer nobody knows whether the session holds: that is no "no". */
function sayUnreachable(error: unknown): never {
  if (isClerkAPIResponseError(error)) throw error;
  throw new Error('Network error: the sign-in service could not be reached.', { cause: error });
}

export function useSignInSession(): SignInSession {
  const { isLoaded, isSignedIn, getToken, signOut } = useAuth();
  const { session } = useClerk();
  const { user } = useUser();
  return {
    isLoaded,
    isSignedIn: isSignedIn === true,
    user: user
      ? {
          id: user.id,
          email: user.primaryEmailAddress?.emailAddress ?? null,
          firstName: user.firstName,
          lastName: user.lastName,
          imageUrl: user.imageUrl,
        }
      : null,
    getToken: () => getToken({ skipCache: true }).catch(sayUnreachable),
    signOut: () => signOut(),
    reverify: async (password) => {
      if (!session) return null;
      await session.startVerification({ level: 'first_factor' });
      const { status } = await session.attemptFirstFactorVerification({ strategy: 'password', password });
      return status === 'complete' ? getToken({ skipCache: true }) : null;
    },
  };
}

const activate = (setActive: ((target: { session: string }) => Promise<void>) | undefined): SetActive | undefined =>
  setActive && ((target) => setActive(target));

export function useSignIn(): SignInKit {
  const { isLoaded, signIn, setActive } = useKitSignIn();
  return { isLoaded, signIn, setActive: activate(setActive) };
}

export function useSignUp(): SignUpKit {
  const { isLoaded, signUp, setActive } = useKitSignUp();
  return { isLoaded, signUp, setActive: activate(setActive) };
}

export function useSingleSignOn(): SingleSignOn {
  const { startSSOFlow } = useSSO();
  return {
    startSSOFlow: async ({ strategy }) => {
      const redirectUrl = makeRedirectUri({ scheme: 'kelvaro' });
      const { createdSessionId, setActive } = await startSSOFlow({ strategy, redirectUrl });
      return { createdSessionId, setActive: activate(setActive) };
    },
  };
}
