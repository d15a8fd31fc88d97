import type { ReactNode } from 'react';
import { Text } from 'react-native-paper';
import { useTheme } from '@/design/theme/use-theme';
import { TextInput } from '@/forms/text-input';
import { FormPage } from '@/pages/form-page';
import type { PageProps } from '@/pages/page';
import { useSaveForm } from '@/pages/use-save-form';
import type { Customer } from '@/records/customer';
import { useCustomerSave } from '@/sales/customers/queries';

const NOBODY = { first_name: '', last_name: '', phone: '', address: '', email: '' };

export function useNewCustomer(storeId: number, onSaved: (saved: Customer) => void) {
  const { mutateAsync: save } = useCustomerSave(storeId);
  return useSaveForm({
    start: NOBODY,
    save: ({ first_name, last_name, address, phone, email }) =>
      save({
        store: storeId,
        first_name: first_name.trim(),
        last_name: last_name.trim(),
        address: address.trim(),
        phone: phone.trim(),
        email: email.trim(),
      }),
    onSaved,
    failed: { title: 'Error', message: 'Failed to save customer.' },
  });
}

type NewCustomerFormProps = Pick<PageProps, 'title' | 'onClose'> & {
  form: ReturnType<typeof useNewCustomer>;
  confirmLabel: string;
  skip: ReactNode;
  /** Above the fields. */
  children: ReactNode;
};

export function NewCustomerForm(props: NewCustomerFormProps) {
  const { form, confirmLabel, skip, children, ...frame } = props;
  const { colors } = useTheme();
  const { f } = form;
  const note = { color: colors.info };

  return (
    <FormPage {...frame} form={form} action={{ label: confirmLabel }} backAction={skip}>
      {children}
      <Text variant="bodyMedium" style={note}>
        Collect necessary details of customer. This customer will be saved to your customer list and can be selected for
        future sales. Customers can be sent receipt emails and more.
      </Text>
      <TextInput {...f.name('first_name', { label: 'First name', required: true })} placeholder="Enter first name" />
      <TextInput {...f.name('last_name', { label: 'Last name' })} placeholder="Enter last name" />
      {/* The phone would offer the seller's own number and address. */}
      <TextInput
        {...f.telephone('phone', { label: 'Phone number' })}
        autoComplete="off"
        placeholder="Enter phone number"
      />
      <TextInput {...f.text('address', { label: 'Address' })} placeholder="Enter address" multiline />
      <TextInput
        {...f.email('email', { label: 'Email address' })}
        autoComplete="off"
        placeholder="Enter email address"
        helperText="Email address is optional but recommended for sending receipts and updates."
      />
    </FormPage>
  );
}
