import { Redirect } from 'expo-router';
import { resolvePostAuthHref } from '@/core/routes/start-up-routing';
import { useLocalAuth } from '@/core/session/auth-context';
import { LoadingIndicator } from '@/design/loading-indicator';

/** Sends every launch, and everyone who has just finished something, to the page that is theirs. */
export function Landing() {
  const session = useLocalAuth();
  if (session.isLoading) return <LoadingIndicator loading />;
  return <Redirect href={resolvePostAuthHref(session)} />;
}
