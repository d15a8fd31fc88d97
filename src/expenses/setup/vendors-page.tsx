/*
 * Supplies the vendor-specific parts of an expense setup page: the search text, the row layout,
 * the form fields, and the conversions from a saved vendor to form values and on to a draft.
 * `ExpenseSetupPage` gets these along with the list query and the create, update and delete
 * operations. The search text lives in this component and reaches the query through `useDebounce`.
 */
import { useState } from 'react';
import { useDebounce } from '@/core/use-debounce';
import { FormTextInput } from '@/forms/text-input';
import type { ExpenseVendor, ExpenseVendorDraft } from '@/records/expense-setup';
import {
  useCreateExpenseVendor,
  useDeleteExpenseVendor,
  useExpenseVendors,
  useUpdateExpenseVendor,
} from '../setup-queries';
import { ExpenseSetupPage, type FieldsProps } from './setup-page';

/**
 * Without a vendor the form starts blank. Null or missing fields become '' too, so that `toDraft`
 * can call `trim` on each one.
 */
const valuesOf = (vendor?: ExpenseVendor): ExpenseVendorDraft => ({
  name: vendor?.name ?? '',
  email: vendor?.email ?? '',
  phone: vendor?.phone ?? '',
  address: vendor?.address ?? '',
  notes: vendor?.notes ?? '',
});

/**
 * Names the five fields one by one, so nothing else in the form values gets into the draft. An
 * input of only spaces ends up as ''.
 */
const toDraft = ({ name, email, phone, address, notes }: ExpenseVendorDraft): ExpenseVendorDraft => ({
  name: name.trim(),
  email: email.trim(),
  phone: phone.trim(),
  address: address.trim(),
  notes: notes.trim(),
});

export function ExpenseVendorsPage() {
  // The search box shows this text at each key press, while the list gets the debounced copy.
  const [search, setSearch] = useState('');
  return (
    <ExpenseSetupPage
      title="Expense vendors"
      intro="Keep a directory of suppliers and service providers you pay. Use vendors when recording expenses for clearer reporting."
      list={useExpenseVendors(useDebounce(search))}
      search={{ placeholder: 'Search vendors', text: search, onChange: setSearch }}
      row={({ name, email, phone, address }) => ({
        icon: 'storefront-outline',
        title: name,
        lines: [`${email || 'No email'} · ${phone || 'No phone'}`, address],
      })}
      empty="No vendors found."
      add="Add new vendor"
      noun="vendor"
      deletion="Remove this vendor permanently?"
      valuesOf={valuesOf}
      toDraft={toDraft}
      create={useCreateExpenseVendor()}
      update={useUpdateExpenseVendor()}
      remove={useDeleteExpenseVendor()}
      Fields={VendorFields}
    />
  );
}

/**
 * Used above by `ExpenseVendorsPage`, which works because that component runs only after the whole
 * module has loaded.
 */
const VendorFields = ({ f }: FieldsProps<ExpenseVendorDraft>) => (
  <>
    <FormTextInput {...f.text('name', { label: 'Vendor name', required: true })} placeholder="Enter vendor name" />
    <FormTextInput {...f.email('email', { label: 'Email' })} placeholder="vendor@example.com" />
    <FormTextInput {...f.telephone('phone', { label: 'Phone' })} placeholder="Phone number" />
    <FormTextInput {...f.text('address', { label: 'Address' })} placeholder="Address (optional)" />
    <FormTextInput {...f.text('notes', { label: 'Notes' })} placeholder="Notes (optional)" />
  </>
);
