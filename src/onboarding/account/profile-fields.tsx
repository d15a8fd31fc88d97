import { Uploader } from '@/forms/image-upload';
import { FormTextInput } from '@/forms/text-input';
import type { FieldBuilders } from '@/forms/use-app-form';
import type { MediaValue } from '@/records/upload';

// biome-ignore lint/suspicious/noExplicitAny: the builders of whichever form asks for a profile
type Builders = FieldBuilders<any>;

export function PhotoField({ raw }: Pick<Builders, 'raw'>) {
  const photo = raw<MediaValue | null | undefined>('photo', { label: 'Profile photo' });
  return (
    <Uploader
      variant="user-photo"
      name="profile photo"
      placeholder="Add profile photo"
      image={photo.value}
      setImage={photo.onChange}
      error={photo.errorMessage}
    />
  );
}

export function NameFields({ name }: Pick<Builders, 'name'>) {
  return (
    <>
      <FormTextInput
        {...name('first_name', { required: true, label: 'First name' })}
        placeholder="Enter your first name"
        autoComplete="given-name"
      />
      <FormTextInput
        {...name('last_name', { required: true, label: 'Last name' })}
        placeholder="Enter your last name"
        autoComplete="family-name"
      />
      <FormTextInput {...name('display_name', { label: 'Display name' })} placeholder="How others will see you" />
    </>
  );
}
