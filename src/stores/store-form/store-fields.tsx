import type { ReactNode } from 'react';
import { AppSurface } from '@/design/cards/surface';
import { AddressInput } from '@/forms/address-input';
import { FieldFrame } from '@/forms/field-frame';
import { Uploader } from '@/forms/image-upload';
import { SelectInput } from '@/forms/select-input';
import { FormTextInput } from '@/forms/text-input';
import type { AppFormState, FieldBuilders } from '@/forms/use-app-form';
import { STORE_TYPE_OPTIONS } from '@/onboarding/draft/onboarding-draft';
import type { PostalAddress } from '@/records/person';
import { usePlatformCategories } from '../queries';
import { isBannerFile, type StoreValues } from './store-values';

interface StoreFieldsProps {
  form: { f: FieldBuilders<StoreValues>; form: Pick<AppFormState<StoreValues>, 'values' | 'setField'> };
  bannerPlaceholder: string;
  /** Shown below the address. */
  children?: ReactNode;
}

/** The fields of a store, shared with the form for a new organization. */
export function StoreFields({ form: { f, form }, bannerPlaceholder, children }: StoreFieldsProps) {
  const categoryTree = usePlatformCategories();
  const address = f.raw<PostalAddress>('address', {
    validate: ({ state, city, street }) =>
      Boolean(state && city && street) || 'Store state, city, and street are required',
  });
  const banner = f.raw<StoreValues['banner']>('banner', {
    validate: (picture) => isBannerFile(picture) || 'Invalid banner image',
  });

  return (
    <>
      <AppSurface>
        <FormTextInput
          title="Store name"
          required
          placeholder="Enter store name"
          {...f.name('name', { validate: (name) => Boolean(name.trim()) || 'Store name is required' })}
        />
      </AppSurface>
      <AppSurface>
        <FieldFrame title="Store address" required error={address.error} errorMessage={address.errorMessage}>
          <AddressInput
            data={form.values.address}
            onChange={(part, value) => form.setField(`address.${part}`, value)}
          />
        </FieldFrame>
      </AppSurface>
      {children}
      <AppSurface>
        <Uploader
          title="Store banner"
          name="banner"
          placeholder={bannerPlaceholder}
          image={banner.value}
          setImage={banner.onChange}
          error={banner.errorMessage}
        />
      </AppSurface>
      <AppSurface>
        <SelectInput
          label="Store type"
          border
          required
          placeholder="Choose type of store"
          helperText="What type of store do you operate?"
          options={STORE_TYPE_OPTIONS}
          {...f.raw<string>('type', {
            validate: (type) => Boolean(type.trim()) || 'Store type is required',
          })}
        />
      </AppSurface>
      <AppSurface>
        <SelectInput
          label="Product categories"
          border
          required
          isMultiple
          hideSelectAll
          placeholder="Choose categories"
          helperText="Choose the categories of products you sell"
          options={categoryTree.data}
          query={categoryTree}
          {...f.raw<string[]>('categories', {
            validate: (chosen) => chosen.length > 0 || 'Select at least one product category',
          })}
        />
      </AppSurface>
      <AppSurface>
        <FormTextInput
          title="Store description"
          placeholder="Write short information about your store"
          multiline
          numberOfLines={5}
          {...f.text('about')}
        />
      </AppSurface>
    </>
  );
}
