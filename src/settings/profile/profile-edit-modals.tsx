import { StyleSheet } from 'react-native';
import { isLocalUpload } from '@/core/formats/form-data';
import { getMediaUrl } from '@/core/formats/media';
import { fullNameOf } from '@/core/formats/people';
import { getCityLabel } from '@/core/formats/text';
import { getStateLabel } from '@/core/tables/nigeria-states';
import { ListRow } from '@/design/lists/list-row';
import { ListSection } from '@/design/lists/list-section';
import { Sheet } from '@/design/windows/sheet';
import { useOpenings } from '@/design/windows/use-openings';
import type { AuthUser } from '@/records/user';
import {
  DisplayNameWindow,
  FullNameWindow,
  LocationWindow,
  PhoneWindow,
  type Photo,
  PhotoWindow,
} from './detail-windows';
import { useProfileDetail } from './profile-detail';

type ProfileEditModalsProps = { visible: boolean; onClose: () => void; user: AuthUser };

/** Each detail of the profile is changed and saved by itself. Each opening begins anew. */
export function ProfileEditModals(props: ProfileEditModalsProps) {
  const openings = useOpenings(props.visible);
  return <ProfileWindows key={openings} {...props} />;
}

/** The list of details, and a window for each. The list shows what is typed, also if it is not saved yet. */
function ProfileWindows({ visible, onClose, user }: ProfileEditModalsProps) {
  const photo = useProfileDetail<Photo>({
    start: { photo: user.photo as Photo['photo'] },
    toChanges: (values) => ({ photo: isLocalUpload(values.photo) ? values.photo : undefined }),
    saved: 'Profile photo updated',
  });
  const fullName = useProfileDetail({
    start: { first_name: user.first_name ?? '', last_name: user.last_name ?? '' },
    saved: 'Name updated',
  });
  const displayName = useProfileDetail({
    start: { display_name: user.display_name ?? '' },
    saved: 'Display name updated',
  });
  const phone = useProfileDetail({ start: { phone: user.phone ?? '' }, saved: 'Phone number updated' });
  const location = useProfileDetail({
    start: {
      state: user.address?.state ?? '',
      city: user.address?.city ?? '',
      street: user.address?.street ?? '',
    },
    // Keeps the country, which has no field here.
    toChanges: (place) => ({ address: { ...user.address, ...place } }),
    saved: 'Location updated',
  });
  const { city, state } = location.values;

  return (
    <>
      <Sheet visible={visible} onClose={onClose} title="Edit Profile">
        <ListSection title="Account">
          <ListRow
            icon="mail-outline"
            title="Login ID"
            value={user.email || 'N/A'}
            description="Contact support to change this"
            disabled
            last
          />
        </ListSection>
        <ListSection title="Personal details" style={styles.section}>
          <ListRow
            icon="image-outline"
            title="Profile photo"
            value={getMediaUrl(photo.values.photo) ? 'Set' : 'Not set'}
            description="Update your display image"
            onPress={photo.open}
          />
          <ListRow
            icon="person-outline"
            title="Full name"
            value={fullNameOf(fullName.values) || 'N/A'}
            onPress={fullName.open}
          />
          <ListRow
            icon="sparkles-outline"
            title="Display name"
            value={displayName.values.display_name || 'N/A'}
            onPress={displayName.open}
          />
          <ListRow
            icon="call-outline"
            title="Phone number"
            value={phone.values.phone || 'N/A'}
            onPress={phone.open}
            last
          />
        </ListSection>
        <ListSection title="Address" style={styles.section}>
          <ListRow
            icon="location-outline"
            title="Location"
            value={city ? [getCityLabel(city), getStateLabel(state)].filter(Boolean).join(', ') : 'N/A'}
            description="State, city and street address"
            onPress={location.open}
            last
          />
        </ListSection>
      </Sheet>
      {/* Not inside the sheet, which unmounts its content when another page opens. */}
      <PhotoWindow detail={photo} />
      <FullNameWindow detail={fullName} />
      <DisplayNameWindow detail={displayName} />
      <PhoneWindow detail={phone} />
      <LocationWindow detail={location} />
    </>
  );
}

const styles = StyleSheet.create({ section: { marginTop: 8 } });
