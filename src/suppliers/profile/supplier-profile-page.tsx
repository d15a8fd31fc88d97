import { useSiteContext } from '@/core/session/site-context';
import { WhenLoaded } from '@/pages/when-loaded';
import { useSupplierProfile } from '../queries';
import { ProfileForm } from './profile-form';

export function SupplierProfilePage() {
  const orgId = useSiteContext().orgId ?? 0;
  const profile = useSupplierProfile(orgId);
  return (
    <WhenLoaded title="Supplier profile" header={{ hideCart: true }} query={profile}>
      {(record) => <ProfileForm orgId={orgId} profile={record} />}
    </WhenLoaded>
  );
}
