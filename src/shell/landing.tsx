import { Redirect } from 'expo-router';
import { useEffect } from 'react';
import { leavePage } from '@/core/routes/leave-page';
import { isOverSignedInArea } from '@/core/routes/open-pages';
import { resolvePostAuthHref } from '@/core/routes/start-up-routing';
import { useLocalAuth } from '@/core/session/auth-context';
import { Starting } from './starting';

/** Opens the user's first page, at a start and after a flow such as the onboarding. */
export function Landing() {
  const session = useLocalAuth();
  if (session.isLoading) return <Starting />;
  return isOverSignedInArea() ? <BackToArea /> : <Redirect href={resolvePostAuthHref(session)} />;
}

/** The signed-in area is still open beneath this page, as the user left it. */
function BackToArea() {
  useEffect(() => leavePage(), []);
  return null;
}
