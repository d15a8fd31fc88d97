import { createContext, useContext } from 'react';
import type { ApiClient } from '@/core/requests/use-api';
import type { AuthUser, SignupIntent } from '@/records/user';

export type AuthOnboardingState = 'guest' | 'welcome' | 'setup' | 'blocked' | 'ready';

/** The state of the app lock. */
type AppLockActions = {
  requestUnlock: (reason?: string) => Promise<boolean>;
  lockDevice: () => void;
  unlockWithPasscode: (passcode: string) => Promise<boolean>;
  setAppPasscode: (passcode: string) => Promise<void>;
  clearAppPasscode: () => Promise<void>;
  suppressNextForegroundLock: (count?: number) => void;
};

export type AuthContextValue = AppLockActions & {
  /** Null until the token may be used: while the app finds out whether it is locked, or renews the session. */
  sessionToken: string | null;
  sessionDeviceId: string | null;
  /** A user is signed in at the sign-in service. */
  isAuthenticated: boolean;
  /** A user is signed in, their record is loaded, and the app has a session token. */
  isLoggedIn: boolean;
  /** The app is still starting. */
  isLoading: boolean;
  user: AuthUser | null;

  hasRole: boolean;
  needsRole: boolean;
  hasOrganization: boolean;
  hasStore: boolean;
  needsStore: boolean;
  joinerOnboardingRequired: boolean;
  onboardingState: AuthOnboardingState;
  newOnboarding: boolean;
  guestOnboardingCompleted: boolean;
  signupIntent: SignupIntent | null;

  isAppLocked: boolean;
  isUnlockChallenging: boolean;
  lockReason: string;
  lockError: string | null;
  passcodeEnabled: boolean;
  biometricEnabled: boolean;
  refreshBiometric: () => Promise<void>;
  passcodeLockRemainingMs: number;

  retry: () => void;
  refetchUser: (rules?: { quiet: 'all' }) => Promise<AuthUser>;
  signup: (variables?: unknown) => Promise<AuthUser>;
  login: (force?: boolean) => Promise<void>;
  logout: () => Promise<void>;
  setNewOnboarding: (value: boolean) => void;
  setGuestOnboardingCompleted: (completed: boolean) => void;
  setSignupIntent: (intent: SignupIntent | null) => void;
  clearSignupIntent: () => void;

  api: ApiClient;
  fetchApi: Pick<ApiClient, 'request'>;
};

export const AuthContext = createContext<AuthContextValue | undefined>(undefined);

export function useLocalAuth(): AuthContextValue {
  const value = useContext(AuthContext);
  if (!value) throw new Error('useLocalAuth must be used within a LocalAuthProvider');
  return value;
}

/** The user's id for cache keys; null while no user is known. */
export const useScopedUserId = (): number | null => useLocalAuth().user?.id ?? null;
