import { screen, waitFor } from '@testing-library/react-native';
import { createBackend, openPage } from '@/testing/open-page';
import { ReceiptTemplateBuilderPage } from './receipt-template-builder-page';
import { draftOf, moveSection, toggleSection, withType } from './template-layouts';

test('a template is made once its name and its note are there, changed and deleted', async () => {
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

test('a template that a colleague has made another one of is not deleted unseen', async () => {
  const page = await openPage(ReceiptTemplateBuilderPage, { as: 'owner' });
  const { receiptTemplates } = page.backend.data;
  const { id = 0, name = '' } = receiptTemplates.all()[0] ?? {};
  await page.press(`Delete ${name}`);
  receiptTemplates.update(id, { name: 'Christmas receipt' });
  await page.press('Delete');
  await page.see('This was changed meanwhile. Look at it again before you delete it.');
  expect(receiptTemplates.get(id)).toBeDefined();
  await page.press('Delete Christmas receipt');
  await page.press('Delete');
  await page.see('Receipt template deleted.');
});

/** A new template is sent, and no answer comes; until `end` nobody can see whether it was made. */
async function loseTemplate(page: Awaited<ReturnType<typeof openPage>>) {
  const path = '/organizations/*/receipt-templates/';
  await page.press('New Template');
  await page.type('Template name', 'Counter');
  await page.type('Footer Note', 'Thanks');
  page.backend.setFaults([
    { method: 'POST', path, drop: 'reply', times: 1 },
    { method: 'GET', path, times: 1 },
    { method: 'GET', path, drop: 'request' },
  ]);
  await page.press('Create');
  await page.see(/^No answer came/);
  page.backend.setFaults([]);
  return () => page.backend.data.receiptTemplates.filter(({ name }) => name === 'Counter');
}

test('a template whose creation got no answer is not made twice', async () => {
  const page = await openPage(ReceiptTemplateBuilderPage, { as: 'owner' });
  const made = await loseTemplate(page);
  await page.press('Create');
  await page.see('This is there already: Counter, General Receipt');
  expect(made()).toHaveLength(1);
});

test('what is typed after a lost answer never takes the place of what was made, nor of what a colleague made of it', async () => {
  const page = await openPage(ReceiptTemplateBuilderPage, { as: 'owner' });
  const made = await loseTemplate(page);
  for (const template of made()) template.footer_note = 'Thank you all';
  await page.type('Footer Note', 'Come again');
  await page.press('Create');
  await page.see('An earlier one may have been done');
  await page.press('Cancel');
  expect(made().map(({ footer_note }) => footer_note)).toEqual(['Thank you all']);
  await page.press('Create');
  await page.press('Send this too');
  await page.see('Receipt template saved.');
  expect(made().map(({ footer_note }) => footer_note)).toEqual(['Thank you all', 'Come again']);
});

test('what a colleague has changed of a template stays, and two orders of its sections are asked about', async () => {
  const page = await openPage(ReceiptTemplateBuilderPage, { as: 'owner' });
  const [template] = page.backend.data.receiptTemplates.all();
  const { id = 0, name = '', sections = [] } = template ?? {};
  const change = (fields: object) => page.backend.data.receiptTemplates.update(id, fields);
  await page.press(`Edit ${name}`);
  await page.type('Template name', 'Counter');
  change({ page_size: 'a5', sections: [...sections].reverse() });
  await page.press('Save');
  await page.see('Receipt template saved.');
  const stored = () => page.backend.data.receiptTemplates.get(id);
  expect(stored()).toMatchObject({ name: 'Counter', page_size: 'a5', sections: [...sections].reverse() });

  await page.press('Edit Counter');
  await page.press('Down: Header');
  change({ sections });
  await page.doubleTap('Save');
  await page.see(/^By now this is “Logo, .*”\. Save again to keep yours\.$/);
  expect(stored()?.sections).toEqual(sections);
  await page.press('Save');
  await waitFor(() => expect(stored()?.sections).not.toEqual(sections));
});

test('who may not manage the organization sees no templates and asks for none', async () => {
  const page = await openPage(ReceiptTemplateBuilderPage, { as: 'cashier' });
  await page.see('You do not have permission to manage receipt templates.');
  expect(screen.queryByText('New Template')).toBeNull();
  expect(page.asked().filter((call) => call.includes('receipt-templates'))).toEqual([]);
});

test('a stored template keeps what the builder knows, and a missing required section can be added', () => {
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
