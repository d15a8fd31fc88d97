import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { Text } from 'react-native-paper';
import { isLocalUpload } from '@/core/formats/form-data';
import { getMediaUrl } from '@/core/formats/media';
import { fullNameOf } from '@/core/formats/people';
import { getCityLabel } from '@/core/formats/text';
import { getStateLabel } from '@/core/tables/nigeria-states';
import { ListRow } from '@/design/lists/list-row';
import { ListSection } from '@/design/lists/list-section';
import { Sheet } from '@/design/windows/sheet';
import { useOpenings } from '@/design/windows/use-openings';
import { FieldFrame } from '@/forms/field-frame';
import { Uploader } from '@/forms/image-upload';
import { RegionSelects } from '@/forms/region-selects';
import { TextInput } from '@/forms/text-input';
import type { FormFieldBinding } from '@/forms/use-app-form';
import type { MediaValue } from '@/records/upload';
import type { AuthUser } from '@/records/user';
import { useProfilePart } from './profile-part';

type ProfileEditModalsProps = { visible: boolean; onClose: () => void; user: AuthUser };

/** Each detail of the profile is changed and saved by itself. */
export function ProfileEditModals(props: ProfileEditModalsProps) {
  const openings = useOpenings(props.visible);
  return <ProfileWindows key={openings} {...props} />;
}

function ProfileWindows({ visible, onClose, user }: ProfileEditModalsProps) {
  const photo = usePhoto(user);
  const fullName = useFullName(user);
  const displayName = useDisplayName(user);
  const phone = usePhone(user);
  const location = useLocation(user);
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
          {photo.row}
          {fullName.row}
          {displayName.row}
          {phone.row}
        </ListSection>
        <ListSection title="Address" style={styles.section}>
          {location.row}
        </ListSection>
      </Sheet>
      {photo.window}
      {fullName.window}
      {displayName.window}
      {phone.window}
      {location.window}
    </>
  );
}

const usePhoto = (user: AuthUser) =>
  useProfilePart(user, {
    valuesOf: ({ photo }) => ({ photo: photo as MediaValue | null | undefined }),
    changesOf: ({ photo }) => ({ photo: isLocalUpload(photo) ? photo : undefined }),
    row: ({ photo }) => ({
      icon: 'image-outline',
      title: 'Profile photo',
      value: getMediaUrl(photo) ? 'Set' : 'Not set',
      description: 'Update your display image',
    }),
    title: 'Edit Profile Photo',
    saved: 'Profile photo updated',
    isStored: ({ photo }) => !isLocalUpload(photo),
    fields({ raw }) {
      const photo = raw<MediaValue | null | undefined>('photo');
      return (
        <Uploader
          variant="user-photo"
          placeholder="Profile photo"
          image={photo.value}
          setImage={photo.onChange}
          error={photo.errorMessage}
        />
      );
    },
  });

const useFullName = (user: AuthUser) =>
  useProfilePart(user, {
    valuesOf: ({ first_name, last_name }) => ({ first_name: first_name ?? '', last_name: last_name ?? '' }),
    row: (names) => ({ icon: 'person-outline', title: 'Full name', value: fullNameOf(names) || 'N/A' }),
    title: 'Edit Full Name',
    saved: 'Name updated',
    lacks: ({ first_name, last_name }) => !(first_name && last_name) && 'Enter your first and last name.',
    fields: ({ firstName, lastName }) => (
      <>
        <TextInput {...firstName('first_name')} title="First name" placeholder="Your name" />
        <TextInput {...lastName('last_name')} title="Last name" placeholder="Your surname" />
      </>
    ),
  });

const useDisplayName = (user: AuthUser) =>
  useProfilePart(user, {
    valuesOf: ({ display_name }) => ({ display_name: display_name ?? '' }),
    row: ({ display_name }) => ({ icon: 'sparkles-outline', title: 'Display name', value: display_name || 'N/A' }),
    title: 'Edit Display Name',
    saved: 'Display name updated',
    lacks: ({ display_name }) => !display_name && 'Enter a display name.',
    fields: ({ name }) => (
      <>
        <Text variant="bodyMedium">How do you want to be addressed publicly?</Text>
        <TextInput
          {...name('display_name')}
          title="Display name"
          helperText="This name will be used to identify you publicly. You can change the way you want to be addressed by your customers and team members."
        />
      </>
    ),
  });

function usePhone(user: AuthUser) {
  const [isWrong, setIsWrong] = useState(false);
  return useProfilePart(user, {
    valuesOf: ({ phone }) => ({ phone: phone ?? '' }),
    row: ({ phone }) => ({ icon: 'call-outline', title: 'Phone number', value: phone || 'N/A', last: true }),
    title: 'Edit Phone Number',
    saved: 'Phone number updated',
    lacks: ({ phone }) => (phone ? isWrong && 'A phone number has digits only.' : 'Enter your phone number.'),
    fields: ({ telephone }) => <PhoneField {...telephone('phone')} isWrong={isWrong} setIsWrong={setIsWrong} />,
  });
}

type PhoneFieldProps = FormFieldBinding & { isWrong: boolean; setIsWrong: (isWrong: boolean) => void };

/** Refuses signs that no phone number has. */
const PhoneField = ({ isWrong, setIsWrong, ...field }: PhoneFieldProps) => (
  <TextInput
    {...field}
    title="Phone number"
    onChangeText={(typed) => {
      // Copied numbers contain blanks.
      const text = typed.replace(/[\s()-]/g, '');
      const isPhone = /^\+?\d*$/.test(text);
      setIsWrong(!isPhone);
      if (isPhone) field.onChangeText(text);
    }}
    error={isWrong || field.error}
    errorMessage={isWrong ? 'Please enter a valid phone number' : field.errorMessage}
    helperText="Include country code if applicable (e.g. +2348012345678)"
  />
);

const useLocation = (user: AuthUser) =>
  useProfilePart(user, {
    valuesOf: ({ address }) => ({
      state: address?.state ?? '',
      city: address?.city ?? '',
      street: address?.street ?? '',
    }),
    // Keeps the country, which has no field here.
    changesOf: (place) => ({ address: { ...user.address, ...place } }),
    row: ({ city, state }) => ({
      icon: 'location-outline',
      title: 'Location',
      value: city ? [getCityLabel(city), getStateLabel(state)].filter(Boolean).join(', ') : 'N/A',
      description: 'State, city and street address',
      last: true,
    }),
    title: 'Edit Location',
    saved: 'Location updated',
    lacks: ({ city }) => !city && 'Choose your city.',
    fields({ raw, text }) {
      const state = raw<string>('state');
      const city = raw<string>('city');
      return (
        <>
          <Text variant="bodyMedium">Update your location details</Text>
          <FieldFrame error={state.errorMessage ?? city.errorMessage} style={styles.region}>
            <RegionSelects
              state={state.value}
              city={city.value}
              onChange={(region) => {
                state.onChange(region.state);
                city.onChange(region.city);
              }}
            />
          </FieldFrame>
          <TextInput {...text('street')} title="Street address" placeholder="Enter street address" />
        </>
      );
    },
  });

const styles = StyleSheet.create({ section: { marginTop: 8 }, region: { gap: 16 } });
