import { type Browser, test as base, expect, type Page } from '@playwright/test';
import type { ReceivedCall } from '../dev-backend/core/steering';
import { serve } from '../dev-backend/serve';
import { exportDir } from '../scripts/export-app';

type Server = Awaited<ReturnType<typeof serve>>;

type Steering = Record<string, (...values: unknown[]) => void>;

type Fixtures = {
  /** The clock of the journey's own backend, and the size of its demo business. */
  backend: Partial<Parameters<typeof serve>[0]>;
  /** Serves that backend and the app. */
  server: Server;
  /** Console messages that the journey expects, for instance about a refused call. */
  expectedErrors: RegExp[];
  device: (action: string, ...args: unknown[]) => Promise<void>;
};

export const PASSWORD = 'Demo-Pass-1';

/**
 * A journey taps faster than people: the app would ignore its second tap as a double tap, which it recognizes by
 * `detail`.
 */
const takeEachTap = (page: Page) =>
  page.addInitScript(() => Object.defineProperty(MouseEvent.prototype, 'detail', { get: () => 0 }));

/** A second phone in the journey. */
export async function newPhone(browser: Browser): Promise<Page> {
  const page = await (await browser.newContext()).newPage();
  await takeEachTap(page);
  return page;
}

export const test = base.extend<Fixtures>({
  backend: [{}, { option: true }],
  server: async ({ backend }, use) => {
    const server = await serve({ port: 0, staticDir: exportDir('preview', 'web'), ...backend });
    await use(server);
    await server.close();
  },
  baseURL: async ({ server }, use) => use(server.url),
  // biome-ignore lint/correctness/noEmptyPattern: Playwright needs this form
  expectedErrors: async ({}, use) => use([]),
  page: async ({ page, expectedErrors }, use) => {
    const errors: string[] = [];
    page.on('pageerror', (error) => errors.push(error.message));
    page.on('console', (message) => {
      if (message.type() === 'error') errors.push(message.text());
    });
    await takeEachTap(page);
    await use(page);
    expect(errors.filter((text) => !expectedErrors.some((known) => known.test(text)))).toEqual([]);
  },
  device: async ({ page }, use) =>
    use(async (action, ...args) => {
      const steering = await page.waitForFunction(() => (window as unknown as { device?: Steering }).device);
      await steering.evaluate((device, [name, given]) => device?.[name]?.(...given), [action, args] as const);
    }),
});

/** Signs in as a demo person and waits until the app has opened. */
export async function signIn(page: Page, name: string): Promise<void> {
  await page.goto('/sign-in');
  await page.getByPlaceholder('Enter your email').fill(`${name}@acme.example`);
  await page.getByPlaceholder('Enter your password').fill(PASSWORD);
  await page.getByRole('button', { name: /Sign In/ }).click();
  await expect(page).not.toHaveURL(/sign-in/);
}

/** A text on the open page. The pages beneath it stay in the document, invisible. */
export const seen = (page: Page, text: string | RegExp) => page.getByText(text).filter({ visible: true }).last();
export const button = (page: Page, name: string | RegExp) =>
  page
    .getByRole('button', { name, exact: typeof name === 'string' })
    .filter({ visible: true })
    .last();
export const field = (page: Page, name: string) => page.getByRole('textbox', { name }).filter({ visible: true }).last();
export const tab = (page: Page, name: string) => page.getByRole('tab', { name });

/** Chooses an option of a select field. */
export async function choose(page: Page, name: string | RegExp, option: string | RegExp): Promise<void> {
  await page.getByRole('combobox', { name }).filter({ visible: true }).last().click();
  await page.getByRole('radio', { name: option }).filter({ visible: true }).last().click();
}

/** A label with its value. */
export const figure = (page: Page, label: string | RegExp) =>
  page.getByText(label, { exact: true }).filter({ visible: true }).last().locator('xpath=../..');

export async function back(page: Page, pages = 1): Promise<void> {
  for (let left = pages; left > 0; left -= 1) await button(page, 'Back').click();
}

/** Sets the next result of the phone's camera or pickers: for "a.png" a picture of this size, for "a.pdf" a document. */
export const holdFile = (page: Page, name: string, width = 40, height = 40) =>
  page.evaluate(
    async (file) => {
      const picture = Object.assign(document.createElement('canvas'), { width: file.width, height: file.height });
      picture.getContext('2d')?.fillRect(0, 0, file.width, file.height);
      const blob = await new Promise<Blob | null>((done) => {
        picture.toBlob(done);
      });
      const type = file.name.endsWith('.png') ? 'image/png' : 'application/pdf';
      const { device: phone } = window as unknown as { device: { pickFile: (file: File) => void } };
      phone.pickFile(new File([blob as Blob], file.name, { type }));
    },
    { name, width, height },
  );

/** Opens the profile from any tab. */
export const openProfile = (page: Page) => page.getByRole('tab', { name: 'Me', exact: true }).click();

/** Switches to the other of two businesses, from the profile. */
export async function switchBusiness(page: Page, name: string): Promise<void> {
  await button(page, /^Switch organization/).click();
  await page.getByRole('checkbox', { checked: false }).click();
  await button(page, 'Switch').click();
  await expect(seen(page, `You have switched to ${name}.`)).toBeVisible();
}

/** Waits until a start or a switch is finished. Its last call registers the phone for notifications. */
export async function settle(calls: () => ReceivedCall[]): Promise<void> {
  const isOver = () =>
    calls().some(({ path }) => path === '/notifications/push-token/') && calls().every(({ status }) => status !== null);
  await expect.poll(isOver).toBe(true);
}

export { expect };
