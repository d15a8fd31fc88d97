import { fireEvent, render, screen } from '@testing-library/react-native';
import { PaperProvider } from 'react-native-paper';
import { buildTheme } from '@/design/theme/theme';
import { placePopup } from './dropdown-placement';
import { DropdownSelectMenu } from './dropdown-select-menu';
import { MenuItem } from './menu-item';
import { RowMenu } from './row-menu';

const theme = buildTheme('light', 'indigo', 'teal');
const stores = [
  { id: 7, name: 'Ikeja' },
  { id: 8, name: 'Lekki' },
];

const menu = (selected: string | undefined, onSelect = jest.fn()) => (
  <PaperProvider theme={theme}>
    <DropdownSelectMenu label="Store" placeholder="All stores" list={stores} selected={selected} onSelect={onSelect} />
  </PaperProvider>
);
const box = (value: string) => screen.getByRole('button', { name: `Store, ${value}` });

test.each([
  ['8', 'Lekki'],
  ['99', 'All stores'],
  ['3 May – 9 May', '3 May – 9 May'],
  ['', 'All stores'],
  [undefined, 'All stores'],
])('for %p the box shows %p', async (selected, value) => {
  await render(menu(selected));
  expect(box(value)).toBeTruthy();
});

test("the user's choice shows until the caller's value changes", async () => {
  const onSelect = jest.fn();
  await render(menu('7', onSelect));
  await fireEvent.press(box('Ikeja'));
  await fireEvent.press(await screen.findByRole('menuitem', { name: 'Lekki' }));
  expect(onSelect).toHaveBeenCalledWith(stores[1]);
  await screen.rerender(menu('7'));
  expect(box('Lekki')).toBeTruthy();
  await screen.rerender(menu('99'));
  await screen.rerender(menu('7'));
  expect(box('Ikeja')).toBeTruthy();
});

test('an open menu closes when its row is reused for another item', async () => {
  const row = (name: string) => (
    <PaperProvider theme={theme}>
      <RowMenu name={name}>
        <MenuItem title="Delete" />
      </RowMenu>
    </PaperProvider>
  );
  await render(row('Ada'));
  await fireEvent.press(screen.getByRole('button', { name: 'Actions for Ada' }));
  await screen.findByRole('menuitem', { name: 'Delete' });
  await screen.rerender(row('Bola'));
  expect(screen.queryByRole('menuitem', { name: 'Delete' })).toBeNull();
});

test.each([
  ['below its anchor', { left: 20, top: 100, width: 100, height: 40 }, { left: 20, top: 148, width: 180 }],
  ['away from the edge', { left: 300, top: 100, width: 50, height: 40 }, { left: 168, top: 148, width: 180 }],
  [
    'above where there is no room below',
    { left: 20, top: 600, width: 400, height: 40 },
    { top: 272, width: 320, justifyContent: 'flex-end' },
  ],
])('a popup opens %s', (_, anchor, place) => {
  const window = { width: 360, height: 740 };
  expect(placePopup({ anchor, window, minWidth: 180, maxWidth: 320 })).toMatchObject(place);
});
