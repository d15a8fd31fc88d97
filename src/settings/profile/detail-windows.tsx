import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { Text } from 'react-native-paper';
import { isLocalUpload } from '@/core/formats/form-data';
import { FieldFrame } from '@/forms/field-frame';
import { Uploader } from '@/forms/image-upload';
import { RegionSelects } from '@/forms/region-selects';
import { TextInput } from '@/forms/text-input';
import type { MediaValue } from '@/records/upload';
import { DetailWindow, type ProfileDetail } from './profile-detail';

type DetailProps<Values extends object> = { detail: ProfileDetail<Values> };

export type Photo = { photo: MediaValue | null | undefined };

export function PhotoWindow({ detail }: DetailProps<Photo>) {
  const { value, onChange, errorMessage } = detail.f.raw<Photo['photo']>('photo');
  return (
    <DetailWindow
      detail={detail}
      title="Edit Profile Photo"
      // Without a new photo there is nothing to send.
      onSave={isLocalUpload(value) ? undefined : detail.close}
    >
      <Uploader
        variant="user-photo"
        placeholder="Profile photo"
        image={value}
        setImage={onChange}
        error={errorMessage}
      />
    </DetailWindow>
  );
}

export function FullNameWindow({ detail }: DetailProps<{ first_name: string; last_name: string }>) {
  const { f, values } = detail;
  return (
    <DetailWindow
      detail={detail}
      title="Edit Full Name"
      lacks={!(values.first_name && values.last_name) && 'Enter your first and last name.'}
    >
      <TextInput {...f.firstName('first_name')} title="First name" placeholder="Your name" />
      <TextInput {...f.lastName('last_name')} title="Last name" placeholder="Your surname" />
    </DetailWindow>
  );
}

export function DisplayNameWindow({ detail }: DetailProps<{ display_name: string }>) {
  return (
    <DetailWindow
      detail={detail}
      title="Edit Display Name"
      lacks={!detail.values.display_name && 'Enter a display name.'}
    >
      <Text variant="bodyMedium">How do you want to be addressed publicly?</Text>
      <TextInput
        {...detail.f.name('display_name')}
        title="Display name"
        helperText="This name will be used to identify you publicly. You can change the way you want to be addressed by your customers and team members."
      />
    </DetailWindow>
  );
}

/** Refuses signs that no phone number has. */
export function PhoneWindow({ detail }: DetailProps<{ phone: string }>) {
  const field = detail.f.telephone('phone');
  const [isRefused, setIsRefused] = useState(false);
  const change = (typed: string) => {
    // Copied numbers contain blanks.
    const text = typed.replace(/[\s()-]/g, '');
    const isPhone = /^\+?\d*$/.test(text);
    setIsRefused(!isPhone);
    if (isPhone) field.onChangeText(text);
  };
  return (
    <DetailWindow
      detail={detail}
      title="Edit Phone Number"
      lacks={field.value ? isRefused && 'A phone number has digits only.' : 'Enter your phone number.'}
    >
      <TextInput
        {...field}
        title="Phone number"
        onChangeText={change}
        error={isRefused || field.error}
        errorMessage={isRefused ? 'Please enter a valid phone number' : field.errorMessage}
        helperText="Include country code if applicable (e.g. +2348012345678)"
      />
    </DetailWindow>
  );
}

export function LocationWindow({ detail }: DetailProps<{ state: string; city: string; street: string }>) {
  const { f } = detail;
  const state = f.raw<string>('state');
  const city = f.raw<string>('city');
  return (
    <DetailWindow detail={detail} title="Edit Location" lacks={!city.value && 'Choose your city.'}>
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
      <TextInput {...f.text('street')} title="Street address" placeholder="Enter street address" />
    </DetailWindow>
  );
}

const styles = StyleSheet.create({ region: { gap: 16 } });
