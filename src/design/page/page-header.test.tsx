/*
 * Renders the header with a hand-made site and the real theme, then checks the badge texts and
 * where the back button leads. The router is replaced by spies, so no navigation takes place.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { router } from 'expo-router';
import { PaperProvider } from 'react-native-paper';
import { SiteContext, type SiteContextValue } from '@/core/session/site-context';
import { buildTheme } from '@/design/theme/theme';
import { PageHeader, type PageHeaderProps } from './page-header';

/**
 * `site` is unknown so that a test can pass just the fields that the header reads.
 */
const open = (props: PageHeaderProps, site: unknown = {}) =>
  render(
    <SiteContext value={site as SiteContextValue}>
      <PaperProvider theme={buildTheme('light', 'indigo', 'teal')}>
        <PageHeader title="Products" {...props} />
      </PaperProvider>
    </SiteContext>,
  );

// Unread messages are capped above 99, but units in the cart are not: 100 and 50 show as 150.
// Counts of zero show no badge.
test.each([
  [{ notifications: { unread: 99 }, carts: [{ items: [{ quantity: 100 }, { quantity: 50 }] }] }, ['99', '150']],
  [{ notifications: { unread: 100 }, carts: undefined }, ['99+']],
  [{ notifications: { unread: 0 }, carts: [] }, []],
])('the bell and the cart show their counts', async (site, badges) => {
  await open({}, site);
  // Matches texts made of digits and plus signs, which leaves out the title.
  expect(screen.queryAllByText(/^[\d+]+$/).map((badge) => String(badge.props.children))).toEqual(badges);
});

test('"back" opens the first page if the app was opened at this page', async () => {
  const replace = jest.spyOn(router, 'replace').mockImplementation(() => undefined);
  const back = jest.spyOn(router, 'back').mockImplementation(() => undefined);
  const canGoBack = jest.spyOn(router, 'canGoBack').mockReturnValue(false);
  await open({});
  await fireEvent.press(screen.getByLabelText('Back'));
  expect(replace).toHaveBeenCalledWith('/');
  canGoBack.mockReturnValue(true);
  await fireEvent.press(screen.getByLabelText('Back'));
  expect(back).toHaveBeenCalledTimes(1);
});
