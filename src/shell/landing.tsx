import { Redirect } from 'expo-router';
import { resolvePostAuthHref } from '@/core/routes/start-up-routing';
import { useLocalAuth } from '@/core/session/auth-context';
import { Starting } from './starting';

/** Sends every launch, and everyone who has just finished something, to the page that is theirs. */
export function Landing() {
  const session = useLocalAuth();
  if (session.isLoading) return <Starting />;
  return <Redirect href={resolvePostAuthHref(session)} />;
}
