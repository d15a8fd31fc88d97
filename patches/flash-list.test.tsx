import { FlashList } from '@shopify/flash-list';
import { render } from '@testing-library/react-native';
import { Text } from 'react-native';

const mockPage = { isBeneath: false };

// As a browser measures: nothing has a size in a page that lies beneath another one.
jest.mock('@shopify/flash-list/dist/recyclerview/utils/measureLayout', () => {
  const measure = (height: number) => (view: object) => {
    Object.assign(view, { getClientRects: () => (mockPage.isBeneath ? [] : [{}]) });
    return { x: 0, y: 0, width: mockPage.isBeneath ? 0 : 360, height: mockPage.isBeneath ? 0 : height };
  };
  return {
    ...jest.requireActual('@shopify/flash-list/dist/recyclerview/utils/measureLayout'),
    measureParentSize: measure(700),
    measureFirstChildLayout: measure(0),
    measureItemLayout: measure(70),
  };
});

const rows = (first: number) => Array.from({ length: 1000 }, (_, index) => `row ${first + index}`);
const list = (first: number) => (
  <FlashList data={rows(first)} renderItem={({ item }) => <Text>{item}</Text>} stickyHeaderIndices={[0]} />
);

test('a list beneath another page draws no more rows than it would on top', async () => {
  const { getAllByText, rerender } = await render(list(0));
  expect(getAllByText(/^row/).length).toBeLessThan(40);

  mockPage.isBeneath = true;
  await rerender(list(1));
  expect(getAllByText(/^row/).length).toBeLessThan(40);

  mockPage.isBeneath = false;
  await rerender(list(2));
  expect(getAllByText('row 3')).toHaveLength(1);
});

test('a list that is made beneath another page shows its rows once that is gone', async () => {
  mockPage.isBeneath = true;
  const { queryAllByText, rerender } = await render(list(0));
  expect(queryAllByText(/^row/).length).toBeLessThan(40);
  mockPage.isBeneath = false;
  await rerender(list(1));
  expect(queryAllByText('row 4')).toHaveLength(1);
});

test('whoever is at the top of a list sees what is new there', async () => {
  mockPage.isBeneath = false;
  const keyed = (first: number) => (
    <FlashList data={rows(first)} keyExtractor={(row) => row} renderItem={({ item }) => <Text>{item}</Text>} />
  );
  const { toJSON, rerender } = await render(keyed(1));
  // The list scrolls by moving this mark.
  const mark = '"top":1000000';
  expect(JSON.stringify(toJSON())).toContain(mark);
  await rerender(keyed(0));
  expect(JSON.stringify(toJSON())).toContain(mark);
});
