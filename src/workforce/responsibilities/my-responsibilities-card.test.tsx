import { screen } from '@testing-library/react-native';
import { createBackend, openPage } from '@/testing/open-page';
import { signedIn } from '../../../dev-backend/testing';
import { MyResponsibilitiesCard } from './my-responsibilities-card';

test('the card shows three responsibilities and counts the others', async () => {
  const backend = createBackend();
  const owner = signedIn(backend, 'owner');
  const { user } = signedIn(backend, 'cashier');
  const membership = backend.data.members.find((row) => row.user === user.id)?.id;
  const names = ['Sweep', 'Lock up', 'Count the float', 'Water the plants', 'Take out the bins'];
  const ids = [];
  for (const name of names)
    ids.push((await owner.call('POST', '/organizations/11/responsibilities/', { name })).body.id);
  await owner.call('PUT', `/organizations/11/members/${membership}/responsibilities/`, { responsibility_ids: ids });

  const { see } = await openPage(MyResponsibilitiesCard, { as: 'cashier', backend });
  await see('2 more assigned');
  expect(names.filter((name) => screen.queryByText(name))).toEqual(names.slice(0, 3));
});

test('a responsibility may come inside a link, or without a name', async () => {
  const backend = createBackend();
  const body = [
    { id: 1, responsibility: { name: 'Sweep' } },
    { id: 2, name: null, responsibility: null },
  ];
  backend.setFaults([{ path: '/employees/responsibilities/', status: 200, body }]);
  const { see } = await openPage(MyResponsibilitiesCard, { as: 'cashier', backend });
  await see('Sweep');
  await see('Responsibility');
});
