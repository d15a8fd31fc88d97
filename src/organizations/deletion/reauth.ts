import type { Reverification } from '@/device/sign-in-calls';

type Proof = {
  session: Reverification | null;
  passwordEnabled: boolean;
  password: string;
  emailAddressId: string;
  /** Empty in the first call, which sends the code. */
  emailCode: string;
};

const UNABLE = 'Unable to verify your account right now. Please try again.';

/**
 * Verifies the user again before a deletion: by password, or for accounts without one by an e-mailed code. The first call
 * sends that code, the second one checks it.
 */
export async function completeClerkDestructiveReauth(proof: Proof): Promise<'verified' | 'code_sent'> {
  const { session, passwordEnabled, password, emailAddressId, emailCode } = proof;
  const code = emailCode.trim();
  if (!session || (!passwordEnabled && !emailAddressId)) throw new Error(UNABLE);

  if (!passwordEnabled && !code) {
    await session.startVerification({ level: 'first_factor' });
    await session.prepareFirstFactorVerification({ strategy: 'email_code', emailAddressId });
    return 'code_sent';
  }
  // The code belongs to the verification that the first call started.
  if (passwordEnabled) await session.startVerification({ level: 'first_factor' });
  const { status } = await session.attemptFirstFactorVerification(
    passwordEnabled ? { strategy: 'password', password } : { strategy: 'email_code', code },
  );
  if (status !== 'complete') throw new Error(UNABLE);
  return 'verified';
}
