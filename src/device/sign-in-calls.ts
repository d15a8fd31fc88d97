/** The parts of the sign-in service that the app uses, independent of the library behind them. */
export type ServiceUser = {
  id: string;
  email: string | null;
  firstName: string | null;
  lastName: string | null;
  imageUrl: string | null;
  /** False for users who sign in with Google, for instance. They confirm changes with a code sent to this address. */
  hasPassword: boolean;
  emailAddressId: string | null;
};

/** Asks the signed-in user for their password or a code once more. Later tokens contain the proof. */
export type Reverification = {
  startVerification: (given: { level: 'first_factor' }) => Promise<unknown>;
  /** Sends the code. */
  prepareFirstFactorVerification: (given: { strategy: 'email_code'; emailAddressId: string }) => Promise<unknown>;
  attemptFirstFactorVerification: (
    given: { strategy: 'password'; password: string } | { strategy: 'email_code'; code: string },
  ) => Promise<{ status: string }>;
};

export type SignInSession = {
  isLoaded: boolean;
  isSignedIn: boolean;
  user: ServiceUser | null;
  /** A new signed token for the backend, or null if there is no valid session. */
  getToken: () => Promise<string | null>;
  signOut: () => Promise<void>;
  reverification: Reverification | null;
};

export type SetActive = (target: { session: string }) => Promise<void>;

type Attempt = { status: string | null; createdSessionId: string | null };

type PasswordSignIn = { identifier: string; password: string };
type ResetStart = { strategy: 'reset_password_email_code'; identifier: string };
type ResetCode = { strategy: 'reset_password_email_code'; code: string };

export type SignInKit = {
  isLoaded: boolean;
  signIn?: {
    create: (given: PasswordSignIn | ResetStart) => Promise<Attempt>;
    attemptFirstFactor: (given: ResetCode) => Promise<Attempt>;
    resetPassword: (given: { password: string }) => Promise<Attempt>;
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
