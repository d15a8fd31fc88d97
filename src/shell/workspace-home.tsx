import { Redirect } from 'expo-router';
import { APP_ROUTES } from '@/core/routes/app-routes';

/** The workspace opens on its first page. */
export function WorkspaceHome() {
  return <Redirect href={APP_ROUTES.orgProfile} />;
}
