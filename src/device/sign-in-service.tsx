import { ClerkProvider, isClerkAPIResponseError, useAuth, useClerk, useSession, useSSO, useUser } from '@clerk/expo';
import { useSignIn as useKitSignIn, useSignUp as useKitSignUp } from '@clerk/expo/legacy';
import { resourceCache } from '@clerk/expo/resource-cache';
import { tokenCache } from '@clerk/expo/token-cache';
import { makeRedirectUri } from 'expo-auth-session';
import { getNetworkStateAsync, NetworkStateType } from 'expo-network';
import type { ReactNode } from 'react';
import { settings } from './settings';
import type { SetActive, SignInKit, SignInSession, SignUpKit, SingleSignOn } from './sign-in-calls';

/** The sign-in service's library. It stores its tokens, and what it needs for a start offline, in the secure store. */
export function SignInServiceProvider({ children }: { children: ReactNode }) {
  return (
    <ClerkProvider
      publishableKey={settings.clerkPublishableKey}
      tokenCache={tokenCache}
      __experimental_resourceCache={resourceCache}
      // The app has its own screens, so a browser needn't load those of the library.
      prefetchUI={false}
    >
      {children}
    </ClerkProvider>
  );
}

const unreachable = (cause?: unknown) =>
  new Error('Network error: the sign-in service could not be reached.', { cause });

const SESSION_REFUSALS = [401, 403, 404, 422];

/** A refusal means that the session has ended. Without an answer the session may still be valid, so this throws. */
function readRefusal(error: unknown): null {
  if (!isClerkAPIResponseError(error)) throw unreachable(error);
  if (SESSION_REFUSALS.includes(error.status)) return null;
  throw error;
}

const TOKEN_LIMIT_MS = 10_000;

export function useSignInSession(): SignInSession {
  const { isLoaded, isSignedIn, getToken, signOut } = useAuth();
  const clerk = useClerk();
  const { user } = useUser();
  const { session } = useSession();

  /** Offline the library retries for minutes, while the whole app may be waiting to open. */
  const getFreshToken = async () => {
    const network = await getNetworkStateAsync().catch(() => null);
    if (network?.type === NetworkStateType.NONE) throw unreachable();
    const limit = new Promise<never>((_, reject) => setTimeout(() => reject(unreachable()), TOKEN_LIMIT_MS));
    return Promise.race([getToken({ skipCache: true }).catch(readRefusal), limit]);
  };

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
          hasPassword: user.passwordEnabled,
          emailAddressId: user.primaryEmailAddressId,
        }
      : null,
    getToken: getFreshToken,
    signOut: async () => {
      // With a callback, the library doesn't reload the browser's page.
      await signOut(() => undefined);
      // Offline the library reports success, but the session goes on at the service and is back at the next start.
      if (clerk.client?.signedInSessions.length) throw unreachable();
    },
    reverification: session ?? null,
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
