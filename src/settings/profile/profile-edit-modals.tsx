import { type ReactNode, useState } from 'react';
import { StyleSheet } from 'react-native';
import { Text } from 'react-native-paper';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { getMediaUrl } from '@/core/formats/media';
import { bothNamesOf } from '@/core/formats/people';
import { getCityLabel } from '@/core/formats/text';
import { useLocalAuth } from '@/core/session/auth-context';
import { getStateLabel } from '@/core/tables/nigeria-states';
import { ListRow } from '@/design/list-row';
import { ListSection } from '@/design/list-section';
import { Sheet } from '@/design/sheet';
import { Uploader } from '@/forms/image-upload';
import { RegionSelects } from '@/forms/region-selects';
import { TextInput } from '@/forms/text-input';
import { useSaveForm } from '@/pages/use-save-form';
import type { AuthUser } from '@/records/user';
import { isNewPhoto, PROFILE_PARTS, type ProfilePart, profileDraftOf } from './profile-draft';
import { useProfileUpdate } from './use-profile-update';

type ProfileEditModalsProps = { visible: boolean; onClose: () => void; user: AuthUser };

/** Each detail of the profile is changed and saved by itself. */
export const ProfileEditModals = ({ visible, onClose, user }: ProfileEditModalsProps) => (
  <Sheet visible={visible} onClose={onClose} title="Edit Profile">
    <ProfileEditor user={user} />
  </Sheet>
);

/** The parts of one draft, which lasts for as long as the sheet is open. */
function useProfileDraft(user: AuthUser) {
  const { refetchUser } = useLocalAuth();
  const { showSnackbar } = useAlertOperations();
  const updateProfile = useProfileUpdate();
  const [openPart, setOpenPart] = useState<ProfilePart | null>(null);
  const form = useSaveForm({
    start: profileDraftOf(user),
    save: async (draft) => {
      if (openPart) await updateProfile(PROFILE_PARTS[openPart].changes(draft));
    },
    onSaved: () => {
      void refetchUser().catch(() => undefined);
      if (openPart)
        showSnackbar({ title: 'Profile updated', message: PROFILE_PARTS[openPart].saved, variant: 'success' });
      setOpenPart(null);
    },
    failed: { title: 'Update failed', message: 'Failed to update profile' },
  });
  return { ...form, openPart, setOpenPart };
}

function ProfileEditor({ user }: { user: AuthUser }) {
  const { f, form, isSaving, submit, openPart, setOpenPart } = useProfileDraft(user);
  const [phoneError, setPhoneError] = useState('');
  const { first_name, last_name, display_name, email, phone, photo, address } = form.values;
  const close = () => setOpenPart(null);

  const phoneField = f.telephone('phone');
  const typePhone = (text: string) => {
    const isPhone = /^\+?\d*$/.test(text);
    setPhoneError(isPhone ? '' : 'Please enter a valid phone number');
    if (isPhone) phoneField.onChangeText(text);
  };
  const place = [getCityLabel(address.city), getStateLabel(address.state)].filter(Boolean).join(', ');

  const sheet = (part: ProfilePart, content: ReactNode, canSave = true, onSave: () => unknown = submit) => (
    <Sheet
      visible={openPart === part}
      onClose={close}
      title={PROFILE_PARTS[part].title}
      action={{ label: 'Save', loading: isSaving, disabled: !canSave, onPress: () => void onSave() }}
    >
      {content}
    </Sheet>
  );

  return (
    <>
      <ListSection title="Account">
        <ListRow
          icon="mail-outline"
          title="Login ID"
          value={email || 'N/A'}
          description="Contact support to change this"
          disabled
          last
        />
      </ListSection>
      <ListSection title="Personal details" style={styles.section}>
        <ListRow
          icon="image-outline"
          title="Profile photo"
          value={getMediaUrl(photo) ? 'Set' : 'Not set'}
          description="Update your display image"
          onPress={() => setOpenPart('photo')}
        />
        <ListRow
          icon="person-outline"
          title="Full name"
          value={bothNamesOf(form.values) || 'N/A'}
          onPress={() => setOpenPart('name')}
        />
        <ListRow
          icon="sparkles-outline"
          title="Display name"
          value={display_name || 'N/A'}
          onPress={() => setOpenPart('display_name')}
        />
        <ListRow
          icon="call-outline"
          title="Phone number"
          value={phone || 'N/A'}
          onPress={() => setOpenPart('phone')}
          last
        />
      </ListSection>
      <ListSection title="Address" style={styles.section}>
        <ListRow
          icon="location-outline"
          title="Location"
          value={address.city ? place : 'N/A'}
          description="State, city and street address"
          onPress={() => setOpenPart('location')}
          last
        />
      </ListSection>

      {sheet(
        'photo',
        <Uploader
          variant="user-photo"
          placeholder="Profile photo"
          image={photo}
          setImage={(picked) => form.setField('photo', picked)}
        />,
        true,
        isNewPhoto(photo) ? submit : close,
      )}
      {sheet(
        'name',
        <>
          <TextInput {...f.firstName('first_name')} title="First name" placeholder="Your name" />
          <TextInput {...f.lastName('last_name')} title="Last name" placeholder="Your surname" />
        </>,
        Boolean(first_name && last_name),
      )}
      {sheet(
        'display_name',
        <>
          <Text variant="bodyMedium">How do you want to be addressed publicly?</Text>
          <TextInput
            {...f.name('display_name')}
            title="Display name"
            helperText="This name will be used to identify you publicly. You can change the way you want to be addressed by your customers and team members."
          />
        </>,
        Boolean(display_name),
      )}
      {sheet(
        'phone',
        <TextInput
          {...phoneField}
          title="Phone number"
          onChangeText={typePhone}
          error={Boolean(phoneError)}
          errorMessage={phoneError}
          helperText="Include country code if applicable (e.g. +2348012345678)"
        />,
        Boolean(phone) && !phoneError,
      )}
      {sheet(
        'location',
        <>
          <Text variant="bodyMedium">Update your location details</Text>
          <RegionSelects {...address} onChange={(region) => form.setField('address', { ...address, ...region })} />
          <TextInput {...f.text('address.street')} title="Street address" placeholder="Enter street address" />
        </>,
        Boolean(address.city),
      )}
    </>
  );
}

const styles = StyleSheet.create({ section: { marginTop: 8 } });
