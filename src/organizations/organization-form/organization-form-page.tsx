import { useLocalSearchParams } from 'expo-router';
import { routeId } from '@/core/requests/path-segment';
import { WhenLoaded } from '@/pages/when-loaded';
import { useOrganization } from '../queries';
import { OrganizationForm } from './organization-form';

export function OrganizationFormPage() {
  const orgId = routeId(useLocalSearchParams().orgId);
  const organization = useOrganization(orgId);
  if (!orgId) return <OrganizationForm />;
  return (
    <WhenLoaded title="Edit organization" header={{ hideActions: true }} query={organization}>
      {(record) => <OrganizationForm organization={record} />}
    </WhenLoaded>
  );
}
