import { getStateFromPath } from 'expo-router/build/fork/getStateFromPath';

test('the router lists its routes once, and prefers the page in the group of the open page', () => {
  const listRoutes = jest.fn(() => ({ shared: 'shared' }));
  const group = (name: string) => ({
    path: name,
    get screens() {
      return listRoutes();
    },
  });
  const options = { screens: { __root: { path: '', screens: { '(a)': group('(a)'), '(b)': group('(b)') } } } };
  const groupFrom = (place: string[]) => getStateFromPath('/shared', options, place)?.routes[0]?.state?.routes[0]?.name;

  expect(groupFrom(['(a)', 'home'])).toBe('(a)');
  const reads = listRoutes.mock.calls.length;
  expect([['(b)', 'home'], ['(a)'], ['(b)']].map(groupFrom)).toEqual(['(b)', '(a)', '(b)']);
  expect(listRoutes).toHaveBeenCalledTimes(reads);
});
