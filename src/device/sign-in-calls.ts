/** What the app asks of the sign-in service, whichever kit stands behind it. */
export type ServiceUser = {
  id: string;
  email: string | null;
  firstName: string | null;
  lastName: string | null;
  imageUrl: string | null;
};

export type SignInSession = {
  isLoaded: boolean;
  isSignedIn: boolean;
  user: ServiceUser | null;
  /** A fresh signed token for the backend, or none when there is no usable session. */
  getToken: () => Promise<string | null>;
  signOut: () => Promise<void>;
  /** Asks the service once more whether this is the user; gives the token that proves it. */
  reverify: (password: string) => Promise<string | null>;
};

export type SetActive = (target: { session: string }) => Promise<void>;

export type Attempt = { status: string | null; createdSessionId: string | null };

type PasswordSignIn = { identifier: string; password: string };
type ResetStart = { strategy: 'reset_password_email_code'; identifier: string };
type ResetCode = { strategy: 'reset_password_email_code'; code: string };

export type SignInKit = {
  isLoaded: boolean;
  signIn?: {
    create: (given: PasswordSignIn | ResetStart) => Promise<Attempt>;
    attemptFirstFactor: (given: ResetCode) => Promise<Attempt>;
    resetPassword: (given: { password: string; signOutOfOtherSessions?: boolean }) => Promise<Attempt>;
  };
  setActive?: SetActive;
};

export type SignUpKit = {
  isLoaded: boolean;
  signUp?: {
    readonly createdSessionId: string | null;
    create: (given: { emailAddress: string; password: string }) => Promise<Attempt>;
    prepareEmailAddressVerification: (given: { strategy: 'email_code' }) => Promise<unknown>;
    attemptEmailAddressVerification: (given: { code: string }) => Promise<Attempt>;
  };
  setActive?: SetActive;
};

export type SingleSignOn = {
  startSSOFlow: (given: {
    strategy: 'oauth_google';
  }) => Promise<{ createdSessionId: string | null; setActive?: SetActive }>;
};
