import { finishLastSignOut } from '@/core/session/owed-sign-out';
import type { SignInSession } from '@/device/sign-in-calls';

/**
 * Signs out whoever the service still holds, after a failed start for instance: it begins neither a new account
 * nor a password reset while somebody is signed in.
 */
export async function leaveLeftOverSession({ isSignedIn, signOut }: SignInSession): Promise<void> {
  if (!(await finishLastSignOut(signOut)) && isSignedIn) await signOut();
}
