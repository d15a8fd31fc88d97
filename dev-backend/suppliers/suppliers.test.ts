/** @jest-environment node */
import type { SupplierProfile, SupplierRelationship, SupplierSearchResult, SupplierThread } from '@/records/supplier';
import { createBackend } from '../backend';
import { signedIn } from '../testing';

const backend = createBackend();
beforeEach(() => backend.reset());

const idOf = (name: string) => backend.data.organizations.find((row) => row.name === name)?.id ?? 0;
const shop = () => {
  const id = idOf('Acme Stores');
  const { call } = signedIn(backend, 'owner', id);
  return { id, call, at: (rest: string) => `/organizations/${id}/${rest}/` };
};
const wholesaler = () => {
  const id = idOf('Balogun Wholesale');
  const { call } = signedIn(backend, 'supplier', id);
  return { id, call, at: (rest: string) => `/organizations/${id}/${rest}/` };
};

test('the directory hides private suppliers, and an invite-only one asks for its code', async () => {
  const { call, at } = shop();
  const ask = (name: string, message = '') =>
    call('POST', at('relationships'), { supplier_organization_id: idOf(name), message });
  const found = async (query = '') =>
    ((await call('GET', `/suppliers/${query}`)).body as SupplierSearchResult[]).map(({ name }) => name);

  expect(await found('?q=%20BALOGUN')).toEqual(['Balogun Wholesale']);
  expect(await found('?q=lagos+island&type=distributor')).toEqual(['Balogun Wholesale']);
  expect(await found()).not.toContain('Apapa Private Imports');
  expect((await call('GET', `/suppliers/${idOf('Apapa Private Imports')}/`)).status).toBe(404);
  expect((await ask('Apapa Private Imports')).status).toBe(404);

  expect((await ask('Idumota Closed Market', 'Hello')).body.detail).toContain('invite code');
  expect((await ask('Idumota Closed Market', 'Our code is idumota-7.')).status).toBe(201);

  const refused: [string, string][] = [
    ['Acme Stores', 'This is your own business.'],
    ['Balogun Wholesale', 'You are connected with Balogun Wholesale already.'],
    ['Kano Textile Mills', 'Kano Textile Mills has your request already. Wait for their answer.'],
  ];
  for (const [name, detail] of refused) expect((await ask(name)).body).toEqual({ detail });
  expect((await ask('Mainland Supplies', 'We have grown since.')).body).toMatchObject({ status: 'pending' });

  Object.assign(backend.data.relationships.find((row) => row.supplier === idOf('Balogun Wholesale')) ?? {}, {
    status: 'blocked',
  });
  expect(await found('?q=balogun')).toEqual([]);
  const manager = signedIn(backend, 'manager', idOf('Acme Stores'));
  expect((await manager.call('POST', at('relationships'), { supplier_organization_id: 1, message: '' })).status).toBe(
    403,
  );
});

test('only the supplier answers a request, once, and the buyer is notified', async () => {
  const [buyer, seller] = [shop(), wholesaler()];
  backend.data.relationships.removeWhere((row) => row.buyer === buyer.id);
  await buyer.call('POST', buyer.at('relationships'), { supplier_organization_id: seller.id, message: 'May we?' });
  const told = (await seller.call('GET', '/notifications/?limit=1')).body.results[0];
  expect(told).toMatchObject({ body: 'May we?', payload: { route: '/org/manager/suppliers/customers' } });

  const [request] = (await seller.call('GET', `${seller.at('relationships')}?as=customers&status=pending`))
    .body as SupplierRelationship[];
  expect(request).toMatchObject({ message: 'May we?', organization: { name: 'Acme Stores', city: 'Ikeja' } });
  const accept = `relationships/${request?.id}/accept`;
  expect((await buyer.call('POST', buyer.at(accept))).status).toBe(403);
  expect((await seller.call('POST', seller.at(accept))).status).toBe(204);
  expect((await seller.call('POST', seller.at(`relationships/${request?.id}/decline`))).status).toBe(409);
  expect((await buyer.call('GET', '/notifications/?limit=1')).body.results[0].payload).toEqual({
    route: '/org/manager/suppliers/[orgId]',
    params: { orgId: String(seller.id), storeId: expect.any(String) },
  });
});

test('only connected organizations write to each other, and nobody else reads it', async () => {
  const [buyer, seller] = [shop(), wholesaler()];
  const [thread] = (await buyer.call('GET', buyer.at('threads'))).body as SupplierThread[];
  const messages = `threads/${thread?.id}/messages`;
  expect((await seller.call('POST', seller.at(messages), { body: 'See you on Monday.' })).status).toBe(201);
  expect((await buyer.call('GET', buyer.at(messages))).body.at(-1)).toMatchObject({
    sender_organization: seller.id,
    body: 'See you on Monday.',
  });
  const elsewhere = `/organizations/${idOf('Marina Imports')}/${messages}/`;
  expect((await signedIn(backend, 'owner', idOf('Marina Imports')).call('GET', elsewhere)).status).toBe(404);

  const asked = backend.data.relationships.find((row) => row.buyer === buyer.id && row.status === 'pending');
  const opened = await buyer.call('POST', buyer.at('threads'), { relationship_id: asked?.id, subject: 'Hello' });
  expect(opened.status).toBe(403);
});

test('an organization becomes a supplier once, and can request verification', async () => {
  const { call, at } = shop();
  const path = at('supplier-profile');
  const profile = {
    about: 'We sell what we don’t need.',
    website: '',
    phone: '',
    email: '',
    minimum_order: '5000',
    payment_terms: '',
    lead_time_days: 0,
    visibility: 'public',
    invite_code: '',
    is_active: true,
  };
  expect((await call('GET', path)).status).toBe(204);
  expect((await call('PATCH', path, profile)).status).toBe(404);
  expect((await call('POST', path, { ...profile, visibility: 'invite_only', invite_code: 'abc' })).status).toBe(400);
  const made: SupplierProfile = (await call('POST', path, profile)).body;
  expect(made).toMatchObject({ minimum_order: '5000.00', lead_time_days: 0, business_types: [] });
  expect((await call('POST', path, profile)).status).toBe(409);
  expect((await call('PUT', at('business-types'), { types: [] })).status).toBe(400);
  expect((await call('PUT', at('business-types'), { types: ['retail'] })).status).toBe(204);
  const asked = await call('POST', at('verification-request'), { notes: '' });
  expect(asked.body).toMatchObject({ business_types: ['retail'], verification_status: 'pending' });
  expect((await call('POST', at('verification-request'), { notes: '' })).status).toBe(409);

  const seller = wholesaler();
  expect((await seller.call('GET', seller.at('supplier-analytics'))).body).toMatchObject({
    customers: 2,
    pending_requests: 2,
  });
  expect((await seller.call('POST', seller.at('verification-request'), { notes: '' })).body).toMatchObject({
    verification_status: 'verified',
  });
});
