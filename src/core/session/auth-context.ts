import { createContext, useContext } from 'react';
import type { ApiClient } from '@/core/requests/use-api';
import type { AuthUser, SignupIntent } from '@/records/user';

export type AuthOnboardingState = 'guest' | 'welcome' | 'setup' | 'blocked' | 'ready';

/** The app lock's share of the session, passed through as the lock gives it. */
type AppLockActions = {
  requestUnlock: (reason?: string) => Promise<boolean>;
  lockDevice: () => void;
  unlockWithPasscode: (passcode: string) => Promise<boolean>;
  setAppPasscode: (passcode: string) => Promise<void>;
  clearAppPasscode: () => Promise<void>;
  suppressNextForegroundLock: (count?: number) => void;
};

export type AuthContextValue = AppLockActions & {
  /** None before it may be used: while a start is renewing it, or finding out whether the app is locked. */
  sessionToken: string | null;
  sessionDeviceId: string | null;
  /** The sign-in service reports a signed-in user. */
  isAuthenticated: boolean;
  /** Signed in, the backend user is known and a session token is held. */
  isLoggedIn: boolean;
  /** Start-up is not finished. */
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

/** Whose data it is, for cache keys; null while no user is known. */
export const useScopedUserId = (): number | null => useLocalAuth().user?.id ?? null;
