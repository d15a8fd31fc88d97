import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { usePermissions } from '@/core/permissions/use-permissions';
import { AppSurface } from '@/design/cards/surface';
import { useTheme } from '@/design/theme/use-theme';
import { FieldFrame } from '@/forms/field-frame';
import { PhoneNumberInput } from '@/forms/phone-input';
import { useOrgInfo } from '@/organizations/use-org';
import { FormPage } from '@/pages/form-page';
import { type PageQuery, refreshOf } from '@/pages/page';
import { useSaveForm } from '@/pages/use-save-form';
import type { StoreRecord } from '@/records/store';
import { useStore } from '../use-store';
import { StoreFields } from './store-fields';
import { storeValues, toStoreRecord } from './store-values';
import { useAfterCreation } from './use-after-creation';

type StoreFormProps = { store?: StoreRecord; query?: PageQuery };

export function StoreForm({ store, query }: StoreFormProps) {
  const { colors } = useTheme();
  const { can } = usePermissions();
  const { org, orgId } = useOrgInfo();
  const { saveStore } = useStore();
  const offerNextSteps = useAfterCreation();
  const homeCountry = org?.country ?? '';
  const maySave = store ? can('manage_store', store.id) : can('create_store');

  const form = useSaveForm({
    start: storeValues(store, homeCountry),
    save: (values) => saveStore(toStoreRecord(values, store, orgId)),
    done: store && { title: 'Store updated', message: 'Your store has been updated successfully' },
    onSaved: (saved) => {
      if (!store) offerNextSteps(saved);
    },
    refused: !maySave && {
      title: 'Permission denied',
      message: store
        ? 'You do not have permission to edit this store.'
        : 'You do not have permission to create stores.',
    },
    failed: { title: 'Save failed', message: 'Failed to save store, please try again', always: true },
  });

  const { telephone } = form.f;
  const { values } = form.form;
  const phoneCountry = values.address.country || homeCountry || 'NG';

  return (
    <FormPage
      title={store ? 'Edit Store' : 'Create New Store'}
      header={{ hideActions: true }}
      form={form}
      refresh={query && refreshOf([query])}
      action={{ label: store ? 'Save changes' : 'Create store', icon: 'content-save' }}
    >
      <Text variant="titleLarge">Store Information</Text>
      <Text variant="bodyMedium">
        Provide details about your store, field marked with <Text style={{ color: colors.error }}>*</Text> are required
      </Text>
      <StoreFields form={form} bannerPlaceholder="Store forefront photo">
        <AppSurface>
          <FieldFrame title="Store contact numbers" required>
            <View style={styles.numbers}>
              <PhoneNumberInput
                telephone={telephone}
                fieldName="phone1"
                label="Primary number"
                required
                placeholder="Enter contact number"
                countryCode={phoneCountry}
                field2={{ label: 'Secodary number', value: values.phone2 }}
              />
              <PhoneNumberInput
                telephone={telephone}
                fieldName="phone2"
                label="Secondary number"
                placeholder="Enter optional 2nd number"
                countryCode={phoneCountry}
                field2={{ label: 'Primary number', value: values.phone1 }}
              />
            </View>
          </FieldFrame>
        </AppSurface>
      </StoreFields>
    </FormPage>
  );
}

const styles = StyleSheet.create({ numbers: { gap: 12 } });
