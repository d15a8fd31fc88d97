import { screen, waitFor } from '@testing-library/react-native';
import { createBackend, openPage } from '@/testing/open-page';
import { ReceiptTemplateBuilderPage } from './receipt-template-builder-page';
import { draftOf, moveSection, toggleSection, withType } from './template-layouts';

test('a template needs a name and a note, and can be changed and deleted', async () => {
  const page = await openPage(ReceiptTemplateBuilderPage, { as: 'owner' });
  const stored = () => page.backend.data.receiptTemplates.all();
  await page.see('RECEIPT  •  THERMAL 80  •  PORTRAIT');
  await page.press('New Template');
  await page.press('Create');
  await page.see('Name is required');
  await page.press('OK');
  await page.type('Template name', ' Counter ');
  await page.press('Create');
  await page.see('Footer note is required');
  await page.press('OK');
  await page.press('Footer note');
  await page.press('Down: Header');
  await page.doubleTap('Create');
  await page.see('Receipt template saved.');
  await page.see('2 Total');
  expect(stored()).toHaveLength(2);
  expect(stored()[1]).toMatchObject({
    name: 'Counter',
    doc_type: 'receipt',
    page_size: 'thermal_80',
    is_default: false,
    sections: ['LOGO', 'HEADER', 'BUSINESS_INFO', 'CUSTOMER_INFO', 'ITEMS_TABLE', 'PAYMENT_SUMMARY', 'QR_CODE'],
    section_config: {},
  });

  await page.press('Edit Counter');
  await page.press(/^Document type,/);
  await page.press('Delivery Slip');
  await page.press('Delivery summary • Required');
  await page.press('Save');
  await page.see('DELIVERY SLIP  •  THERMAL 58  •  PORTRAIT');
  expect(stored()[1]?.sections).toEqual(['HEADER', 'LOGO', 'BUSINESS_INFO', 'CUSTOMER_INFO', 'DELIVERY_SUMMARY']);

  await page.press('Delete Counter');
  await page.see('Delete "Counter"? Existing issued documents will keep their saved snapshot.');
  await page.press('Delete');
  await page.see('Receipt template deleted.');
  await waitFor(() => expect(screen.queryByText('Counter')).toBeNull());
  expect(stored()).toHaveLength(1);
});

test('saving sends only the changed fields', async () => {
  const page = await openPage(ReceiptTemplateBuilderPage, { as: 'owner' });
  const { receiptTemplates } = page.backend.data;
  const { id = 0, name = '' } = receiptTemplates.all()[0] ?? {};
  await page.press(`Edit ${name}`);
  await page.type('Template name', 'Counter');
  receiptTemplates.update(id, { page_size: 'a5' });
  await page.press('Save');
  await page.see('Receipt template saved.');
  expect(receiptTemplates.get(id)).toMatchObject({ name: 'Counter', page_size: 'a5' });
});

test('without the right to manage the organization no templates are loaded', async () => {
  const page = await openPage(ReceiptTemplateBuilderPage, { as: 'cashier' });
  await page.see('You do not have permission to manage receipt templates.');
  expect(screen.queryByText('New Template')).toBeNull();
  expect(page.asked().filter((call) => call.includes('receipt-templates'))).toEqual([]);
});

test('unknown sections of a stored template are dropped, and required ones can be added', () => {
  const [stored] = createBackend().data.receiptTemplates.all();
  if (!stored) throw new Error('no template');
  const sections = [{ id: 'QR_CODE' }, 'SIGNATURE', 'LOGO', 'ELSEWHERE', {}, 'LOGO'] as string[];
  const draft = draftOf({ ...stored, page_size: 'custom', custom_width: 70, sections });
  expect(draft).toMatchObject({ page_size: 'custom', custom_width: 70, sections: ['QR_CODE', 'LOGO'] });
  expect(draft).not.toHaveProperty('custom_height');

  const added = toggleSection(draft, 'PAYMENT_SUMMARY');
  expect(added).toEqual(['QR_CODE', 'LOGO', 'PAYMENT_SUMMARY']);
  expect(toggleSection({ ...draft, sections: added }, 'PAYMENT_SUMMARY')).toEqual(added);
  expect(moveSection(added, 'QR_CODE', 'up')).toEqual(added);
  expect(moveSection(added, 'PAYMENT_SUMMARY', 'down')).toEqual(added);
  expect(withType({ ...draft, orientation: 'landscape' }, 'return_slip')).toMatchObject({
    page_size: 'thermal_58',
    orientation: 'portrait',
    footer_note: stored.footer_note,
  });
});
