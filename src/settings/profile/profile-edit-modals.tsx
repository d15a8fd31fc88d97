import { type ReactNode, useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { Text } from 'react-native-paper';
import { useAlert } from '@/core/alerts/alert-context';
import { getMediaUrl } from '@/core/formats/media';
import { getCityLabel } from '@/core/formats/text';
import { useLocalAuth } from '@/core/session/auth-context';
import { useUserUpdate } from '@/core/session/user-queries';
import { getStateLabel } from '@/core/tables/nigeria-states';
import { useSingleAction } from '@/core/use-single-action';
import { Button } from '@/design/button';
import { KeyboardAwareModal } from '@/design/keyboard-aware-modal';
import { ListRow } from '@/design/list-row';
import { ListSection } from '@/design/list-section';
import { ModalHeader } from '@/design/modal-header';
import { Uploader } from '@/forms/image-upload';
import { RegionSelects } from '@/forms/region-selects';
import { TextInput } from '@/forms/text-input';
import type { MediaValue } from '@/records/upload';
import type { AuthUser } from '@/records/user';

type FieldModal = 'none' | 'photo' | 'name' | 'display_name' | 'phone' | 'location';

interface ProfileDraft {
  first_name: string;
  last_name: string;
  display_name: string;
  email: string;
  phone: string;
  photo?: MediaValue | null;
  address: { state: string; city: string; street: string };
}

function draftOf({ address, ...user }: AuthUser): ProfileDraft {
  return {
    first_name: user.first_name ?? '',
    last_name: user.last_name ?? '',
    display_name: user.display_name ?? '',
    email: user.email ?? '',
    phone: user.phone ?? '',
    photo: user.photo,
    address: { state: address?.state ?? '', city: address?.city ?? '', street: address?.street ?? '' },
  };
}

type ProfileEditModalsProps = { visible: boolean; onClose: () => void; user: AuthUser };

/** Each detail of the profile is changed and saved by itself. */
export function ProfileEditModals({ visible, onClose, user }: ProfileEditModalsProps) {
  return (
    <KeyboardAwareModal visible={visible} animationType="slide" onRequestClose={onClose} safeArea>
      <ModalHeader title="Edit Profile" onClose={onClose} />
      {/* Every opening starts from the record. */}
      {visible ? <ProfileEditor user={user} /> : null}
    </KeyboardAwareModal>
  );
}

function useProfileSave(user: AuthUser, onSaved: () => void) {
  const { refetchUser } = useLocalAuth();
  const { showSnackbar, showResponseAlert } = useAlert();
  const update = useUserUpdate();
  return useSingleAction(async (data: Record<string, unknown>, message: string) => {
    try {
      await update.mutateAsync({ id: user.id, data });
    } catch (error) {
      const reason = (error instanceof Error && error.message) || 'Failed to update profile';
      showResponseAlert({ title: 'Update failed', message: reason, variant: 'error' });
      return;
    }
    void refetchUser().catch(() => undefined);
    showSnackbar({ title: 'Profile updated', message, variant: 'success' });
    onSaved();
  });
}

function ProfileEditor({ user }: { user: AuthUser }) {
  const [draft, setDraft] = useState(() => draftOf(user));
  const [field, setField] = useState<FieldModal>('none');
  const [phoneError, setPhoneError] = useState('');
  const close = () => setField('none');
  const [save, isSaving] = useProfileSave(user, close);

  const change = (part: Partial<ProfileDraft>) => setDraft((now) => ({ ...now, ...part }));
  const changeAddress = (part: Partial<ProfileDraft['address']>) =>
    setDraft((now) => ({ ...now, address: { ...now.address, ...part } }));
  const typePhone = (phone: string) => {
    const isPhone = /^\+?\d*$/.test(phone);
    setPhoneError(isPhone ? '' : 'Please enter a valid phone number');
    if (isPhone) change({ phone });
  };

  const { first_name, last_name, display_name, phone, photo, address } = draft;
  const hasNewPhoto = typeof photo === 'object' && photo !== null;
  const place = address.city
    ? [getCityLabel(address.city), getStateLabel(address.state)].filter(Boolean).join(', ')
    : 'N/A';

  const modal = (key: FieldModal, title: string, canSave: boolean, onSave: () => unknown, content: ReactNode) => (
    <KeyboardAwareModal visible={field === key} animationType="slide" onRequestClose={close} safeArea>
      <ModalHeader title={title} onClose={close} />
      <ScrollView contentContainerStyle={styles.field} keyboardShouldPersistTaps="handled">
        {content}
        <Button mode="contained" size="lg" loading={isSaving} disabled={isSaving || !canSave} onPress={onSave}>
          Save
        </Button>
      </ScrollView>
    </KeyboardAwareModal>
  );

  return (
    <ScrollView contentContainerStyle={styles.list}>
      <ListSection title="Account" style={styles.section}>
        <ListRow
          icon="mail-outline"
          title="Login ID"
          value={draft.email || 'N/A'}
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
          onPress={() => setField('photo')}
        />
        <ListRow
          icon="person-outline"
          title="Full name"
          value={[first_name, last_name].filter(Boolean).join(' ') || 'N/A'}
          onPress={() => setField('name')}
        />
        <ListRow
          icon="sparkles-outline"
          title="Display name"
          value={display_name || 'N/A'}
          onPress={() => setField('display_name')}
        />
        <ListRow
          icon="call-outline"
          title="Phone number"
          value={phone || 'N/A'}
          onPress={() => setField('phone')}
          last
        />
      </ListSection>
      <ListSection title="Address" style={styles.section}>
        <ListRow
          icon="location-outline"
          title="Location"
          value={place}
          description="State, city and street address"
          onPress={() => setField('location')}
          last
        />
      </ListSection>

      {modal(
        'photo',
        'Edit Profile Photo',
        true,
        () => (hasNewPhoto ? save({ photo }, 'Profile photo updated') : close()),
        <Uploader
          variant="user-photo"
          placeholder="Profile photo"
          image={photo}
          setImage={(picked) => change({ photo: picked })}
        />,
      )}
      {modal(
        'name',
        'Edit Full Name',
        Boolean(first_name && last_name),
        () => save({ first_name, last_name }, 'Name updated'),
        <>
          <TextInput
            title="First name"
            placeholder="Your name"
            value={first_name}
            onChangeText={(text) => change({ first_name: text })}
          />
          <TextInput
            title="Last name"
            placeholder="Your surname"
            value={last_name}
            onChangeText={(text) => change({ last_name: text })}
          />
        </>,
      )}
      {modal(
        'display_name',
        'Edit Display Name',
        Boolean(display_name),
        () => save({ display_name }, 'Display name updated'),
        <>
          <Text>How do you want to be addressed publicly?</Text>
          <TextInput
            title="Display name"
            value={display_name}
            onChangeText={(text) => change({ display_name: text })}
            helperText="This name will be used to identify you publicly. You can change the way you want to be addressed by your customers and team members."
          />
        </>,
      )}
      {modal(
        'phone',
        'Edit Phone Number',
        Boolean(phone) && !phoneError,
        () => save({ phone }, 'Phone number updated'),
        <TextInput
          title="Phone number"
          keyboardType="phone-pad"
          value={phone}
          onChangeText={typePhone}
          error={Boolean(phoneError)}
          errorMessage={phoneError}
          helperText="Include country code if applicable (e.g. +2348012345678)"
        />,
      )}
      {modal(
        'location',
        'Edit Location',
        Boolean(address.city),
        () => save({ address }, 'Location updated'),
        <>
          <Text>Update your location details</Text>
          <RegionSelects state={address.state} city={address.city} onChange={changeAddress} />
          <TextInput
            title="Street address"
            placeholder="Enter street address"
            value={address.street}
            onChangeText={(street) => changeAddress({ street })}
          />
        </>,
      )}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  list: { paddingBottom: 24 },
  section: { marginTop: 24, marginHorizontal: 16 },
  field: { padding: 16, gap: 16 },
});
