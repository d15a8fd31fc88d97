import { button, expect, field, newPhone, openProfile, seen, signIn, test } from './journey';

test('a shop asks a wholesaler for a connection, who accepts it from the inbox', async ({ page, browser, server }) => {
  const { data } = server.backend;
  const balogun = data.organizations.find(({ name }) => name === 'Balogun Wholesale')?.id;
  data.relationships.removeWhere(({ supplier }) => supplier === balogun);

  await signIn(page, 'owner');
  await openProfile(page);
  await button(page, /^Suppliers/).click();
  await button(page, /^Find suppliers/).click();
  await field(page, 'Search by name or city...').fill('balogun');
  await button(page, /^Balogun Wholesale/).click();
  await button(page, 'Request connection').click();
  await field(page, 'Message (optional)').fill('Two shops in Lagos.');
  await button(page, 'Send request').dblclick();
  await expect(seen(page, 'Request sent')).toBeVisible();
  expect(data.relationships.filter(({ supplier }) => supplier === balogun)).toHaveLength(1);

  const supplier = await newPhone(browser);
  await signIn(supplier, 'supplier');
  await button(supplier, /^Notifications/).click();
  await button(supplier, /Acme Stores would like to buy from you/).click();
  await expect(seen(supplier, 'Two shops in Lagos.')).toBeVisible();
  await button(supplier, 'Accept Acme Stores').click();
  await expect(seen(supplier, 'No pending connection requests.')).toBeVisible();
  await expect(seen(supplier, 'Ikeja, Lagos')).toBeVisible();

  await button(page, 'Back').click();
  await button(page, 'Back').click();
  await button(page, 'Refresh').click();
  await expect(button(page, /^Balogun Wholesale.*Accepted/)).toBeVisible();
});
