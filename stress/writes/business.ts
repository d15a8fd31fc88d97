/*
 * Lists writes to stores, organizations and what belongs to them, each as a script for one page.
 * An entry says who acts, what is filled in beforehand, which presses send the write and which
 * call that makes. Its done reads a number from the backend's data that goes up when the write has
 * taken effect, whether something was made, changed or deleted. Texts must match the labels on the
 * pages, and typed values that done looks for must be the same in both places.
 */
import { OrganizationApprovalsPage } from '@/organizations/approvals/approvals-page';
import { OrganizationFormPage } from '@/organizations/organization-form/organization-form-page';
import { OrganizationProfile } from '@/organizations/profile/organization-profile';
import { CustomerDetailPage } from '@/sales/customers/customer-detail-page';
import { SaleDetailContent } from '@/sales/detail/sale-detail-page';
import { ReceiptTemplateBuilderPage } from '@/sales/template-builder/receipt-template-builder-page';
import { StoreFormPage } from '@/stores/store-form/store-form-page';
import { StoreTabScreen } from '@/stores/store-profile/store-profile';
import { cancelOrders } from '../../dev-backend/testing';
import type { Write } from './play';

/**
 * Taken from enter itself, so that the helpers below keep to whatever the entries are given.
 * NonNullable is needed because enter may be missing.
 */
type Page = Parameters<NonNullable<Write['enter']>>[0];

/**
 * The option serves as search text and as the label to press, so it has to be written in full, as
 * the list shows it.
 */
async function find({ press, type }: Page, field: string, option: string) {
  await press(field);
  await type('Search', option);
  await press(option);
}

/**
 * Shared by the entries for a store and for an organization. It types no contact number: the entry
 * for a store does that itself, before it calls this. The last press, on Close, belongs to the
 * categories.
 */
async function describeStore(page: Page) {
  const { press, type } = page;
  await type('Store name', 'Allen Avenue');
  await find(page, 'Select state', 'Lagos');
  await find(page, 'Select city', 'Ikeja');
  await type('Enter street address', '12 Allen Avenue');
  await press('Choose type of store');
  await press('Retail store');
  await press('Choose categories');
  await press('Fabrics');
  await press('Close');
}

/**
 * The type is written out because one entry looks up another in this list, and TypeScript can't
 * infer a type that rests on itself. Each call is matched from start to end: a PATCH to
 * /stores/101/ fits the change of a store, one to /stores/101/settings/ doesn't.
 */
export const business: Write[] = [
  {
    name: 'a store',
    as: 'owner',
    page: StoreFormPage,
    enter: async (page) => {
      await page.type('Enter contact number', '08031200117');
      await describeStore(page);
    },
    press: ['Create store'],
    call: /^POST \/stores\/$/,
    // Counts every store, so a write carried out twice shows: 2 stores would become 4 instead of
    // 3.
    done: ({ stores }) => stores.all().length,
    record: { in: 'stores', corrected: { phone2: '08031200118' }, other: { 'Store name': 'Allen Mall' } },
  },
  {
    name: 'a store is changed',
    as: 'owner',
    page: StoreFormPage,
    params: () => ({ storeId: 101 }),
    enter: ({ type }) => type('Store name', 'Main Street'),
    press: ['Save changes'],
    call: /^PATCH \/stores\/\d+\/$/,
    // A change leaves the number of stores as it is, so the new name is counted instead. The same
    // change sent twice still gives 1.
    done: ({ stores }) => stores.filter(({ name }) => name === 'Main Street').length,
    isChange: true,
  },
  {
    name: 'a rule of a store',
    as: 'owner',
    page: StoreTabScreen,
    // Only opens the tab. The choice of 14 days is itself the last press, with no button to save
    // after it.
    enter: ({ openTab }) => openTab('settings'),
    press: [/^Days after delivery/, /^14 days/],
    call: /^PATCH \/stores\/\d+\/settings\/$/,
    done: ({ stores }) => stores.filter(({ settings }) => settings.return_window_days === 14).length,
    isChange: true,
  },
  {
    name: 'a store is deleted',
    as: 'owner',
    page: OrganizationProfile,
    prepare: cancelOrders,
    // The steps up to the last button, which is left to press. ANNEX differs in case from the name
    // in the label, so this rests on a comparison that ignores case.
    enter: async ({ openTab, press, type }) => {
      await openTab('stores');
      await press('Actions for Annex');
      await press('Delete store');
      await press(/^I understand/);
      await type('Type "Annex" to confirm', 'ANNEX');
    },
    press: ['Delete Store'],
    call: /^DELETE \/stores\/\d+\/$/,
    // Negative, so that a deletion raises the number as a creation does: 3 stores give -3, and the
    // 2 that remain give -2.
    done: ({ stores }) => -stores.all().length,
    isChange: true,
  },
  {
    name: 'an organization',
    as: 'owner',
    page: OrganizationFormPage,
    // Goes through the form step by step: the name, the place, then the first store. Create is not
    // pressed here, as that sends the write.
    enter: async (page) => {
      const { press, type } = page;
      await type('Business Name', 'Mary & Daughters');
      await press('Next');
      // These options are pressed straight away, without the search that find goes through for the
      // store's state and city.
      for (const [field, option] of [
        ['Select Country', 'Nigeria'],
        ['Select State', 'Lagos'],
        ['Select City', 'Ikeja'],
      ] as const) {
        await press(field);
        await press(option);
      }
      await press('Next');
      await describeStore(page);
    },
    press: ['Create'],
    call: /^POST \/organizations\/$/,
    // Looks at organizations alone. The store described in the same form has an entry of its own
    // below.
    done: ({ organizations }) => organizations.all().length,
  },
  {
    name: 'an organization is changed',
    as: 'owner',
    page: OrganizationFormPage,
    params: () => ({ orgId: 11 }),
    enter: async ({ press, type }) => {
      await type('Business Name', 'Acme & Sons');
      await press('Next');
    },
    press: ['Update'],
    call: /^PATCH \/organizations\/\d+\/$/,
    done: ({ organizations }) => organizations.filter(({ name }) => name === 'Acme & Sons').length,
    isChange: true,
  },
  {
    name: 'the first store of an organization',
    as: 'owner',
    page: OrganizationFormPage,
    // Same steps and same button as for an organization, but here the call that makes the store is
    // the one that counts. The entry is found by its name when enter runs: if that name changes,
    // nothing is filled in and no error tells of it.
    enter: (page) => business.find(({ name }) => name === 'an organization')?.enter?.(page) ?? Promise.resolve(),
    press: ['Create'],
    call: /^POST \/stores\/$/,
    done: ({ stores }) => stores.all().length,
  },
  {
    name: 'a template for receipts',
    as: 'owner',
    page: ReceiptTemplateBuilderPage,
    enter: async ({ press, type }) => {
      await press('New Template');
      await type('Template name', 'Counter');
      await type('Footer Note', 'Thanks');
    },
    press: ['Create'],
    call: /^POST .*\/receipt-templates\/$/,
    done: ({ receiptTemplates }) => receiptTemplates.all().length,
    record: { in: 'receiptTemplates', corrected: { footer_note: 'Come again' }, other: { 'Template name': 'Door' } },
  },
  {
    name: 'a customer is deleted',
    as: 'owner',
    page: CustomerDetailPage,
    // Takes whichever customer comes first. Without customers the id is undefined.
    params: ({ customers }) => ({ customerId: customers.all()[0]?.id }),
    press: ['Delete customer', 'Delete'],
    call: /^DELETE \/customers\/\d+\/$/,
    done: ({ customers }) => -customers.all().length,
    isChange: true,
  },
  {
    name: 'a setting',
    as: 'owner',
    page: OrganizationProfile,
    enter: async ({ openTab, type }) => {
      await openTab('settings');
      await type('Receipt verification base URL', 'https://receipts.example');
    },
    press: ['Save verification URL'],
    call: /^PATCH .*\/settings\/$/,
    // Compares with the very address typed above, so the two have to change together.
    done: ({ organizations }) =>
      organizations.filter(({ settings }) => settings.receipt_verification_base_url === 'https://receipts.example')
        .length,
  },
  {
    name: 'an organization is deleted',
    as: 'owner',
    page: OrganizationProfile,
    // Asks for more than the deletion of a store does: the account password as well as the name.
    enter: async ({ openTab, press, type }) => {
      await openTab('settings');
      await press('Delete organization');
      await press(/^I understand/);
      await type('Type "Acme Stores" to confirm', 'Acme Stores');
      await type('Account password', 'Demo-Pass-1');
    },
    press: ['Verify & Delete'],
    call: /^DELETE \/organizations\/\d+\/$/,
    done: ({ organizations }) => -organizations.all().length,
    isChange: true,
  },
  {
    name: 'a final receipt',
    as: 'manager',
    page: SaleDetailContent,
    // The sale is looked up in store 101 because the page gets that store's id too.
    params: ({ sales }) => ({ saleId: sales.where('store', 101)[0]?.id, storeId: 101 }),
    enter: ({ press }) => press('Generate'),
    press: ['Final Receipt'],
    call: /^POST \/sales\/\d+\/documents\/$/,
    done: ({ documents }) => documents.all().length,
    record: { in: 'documents' },
  },
  {
    name: 'a return is approved',
    as: 'manager',
    page: OrganizationApprovalsPage,
    // Leaves only the first return, so that the pattern for Approve can't fit the button of
    // another. The rest pattern makes a new array, which the removals in the loop don't disturb.
    prepare: ({ returns }) => {
      const [, ...others] = returns.all();
      for (const { id } of others) returns.remove(id);
    },
    press: [/^Approve /],
    call: /^POST .*\/approve\/$/,
    done: ({ returns }) => returns.filter(({ status }) => status === 'completed').length,
    isChange: true,
  },
];
