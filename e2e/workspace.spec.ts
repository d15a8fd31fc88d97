import type { ReceivedCall } from '../dev-backend/core/steering';
import { expect, signIn, test } from './journey';

const asked = (calls: ReceivedCall[]) => calls.map(({ method, path }) => `${method} ${path}`);
const organizationsOf = (calls: ReceivedCall[]) => [
  ...new Set(
    calls.filter(({ path }) => !path.startsWith('/media/')).map(({ headers }) => headers['x-organization-id']),
  ),
];

test('another organization: nothing names the old one any more, and nothing is asked twice', async ({
  page,
  server,
}) => {
  const { calls } = server.backend;
  await signIn(page, 'owner');
  await expect(page.getByText('2 Total')).toHaveCount(2);

  for (const [name, id, stores] of [
    ['Marina Imports', '12', '1 Total'],
    ['Acme Stores', '11', '2 Total'],
  ] as const) {
    await page.getByRole('button', { name: /Switch organization/ }).click();
    await page.getByRole('checkbox', { checked: false }).click();
    const before = calls.length;
    await page.getByRole('button', { name: 'Switch', exact: true }).click();
    await expect(page.getByText(`You have switched to ${name}.`)).toBeVisible();
    await expect(page.getByRole('button', { name: /Switch organization/ })).toContainText(name);
    await expect(page.getByText(stores).last()).toBeVisible();
    await expect.poll(() => asked(calls.slice(before))).toContain('POST /notifications/push-token/');

    const [change, ...later] = calls.slice(before);
    expect(change?.path).toBe('/users/set_current_org/');
    expect(organizationsOf(later)).toEqual([id]);
    // What the page shows is loaded anew, though it was fresh.
    expect(asked(later)).toContain('GET /organizations/');
    expect(asked(later)).toEqual([...new Set(asked(later))]);
  }
});

for (const [name, home] of [
  ['owner', /\/org\/profile/],
  ['cashier', /\/org\/profile/],
  ['newcomer', /\/onboarding$/],
] as const) {
  test(`${name} starts on the right page, and the backend is asked for nothing twice`, async ({ page, server }) => {
    const { calls } = server.backend;
    await signIn(page, name);
    for (const start of ['sign-in', 'reload']) {
      await expect(page).toHaveURL(home);
      await expect.poll(() => asked(calls), start).toContain('POST /notifications/push-token/');
      expect(asked(calls)).toEqual([...new Set(asked(calls))]);
      calls.length = 0;
      await page.goto('/');
    }
  });
}
