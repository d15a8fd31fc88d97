/*
 * Drives the support pages as a manager and compares what they show with the rows in the test
 * backend. One request goes out with three attachments while one upload is made to fail. The
 * stored request then gets an answer date so that a reply appears, and the lost file is sent again
 * with a comment. Since each step builds on the rows left by the one before, the order matters.
 */
import type { Page } from '@playwright/test';
import { button, expect, holdFile, seen, signIn, test } from './journey';

/** An exact match: the placeholder of the search field contains these names, too. */
const field = (page: Page, name: string) =>
  page.getByRole('textbox', { name, exact: true }).filter({ visible: true }).last();

/** Attaches a picture (".png") or a document. */
async function attach(page: Page, name: string) {
  await holdFile(page, name, 720, 1480);
  await button(page, name.endsWith('.png') ? 'Add image' : 'Add file').click();
  // The button carries the name after conversion: "screen.png" is awaited as "Remove screen.jpg",
  // while "log.pdf" keeps its name.
  await expect(button(page, `Remove ${name.replace('.png', '.jpg')}`)).toBeVisible();
}

test('a support request is sent once, Home shows the reply, and a failed file can be sent again', async ({
  page,
  server,
  expectedErrors,
}) => {
  expectedErrors.push(/Failed to load resource/);
  const { data } = server.backend;
  const files = () => data.supportFiles.all().map(({ filename }) => filename);

  await signIn(page, 'manager');
  await expect(seen(page, /^Help$/)).toBeVisible();
  await button(page, 'Support').click();
  await field(page, 'Subject').fill('No receipt');
  await field(page, 'Message').fill('The printer stays silent since this morning.');
  const names = ['screen.png', 'log.pdf', 'bill.pdf'];
  for (const name of names) await attach(page, name);
  // One upload is lost before it is stored and others are slowed down, so two of the three files
  // remain.
  server.backend.setFaults([
    { method: 'POST', path: '/support/requests/*/attachments/', drop: 'request', times: 1 },
    { method: 'POST', path: '/support/requests/*/attachments/', delayMs: 1000 },
  ]);
  await button(page, 'Submit request').dblclick();
  await expect(seen(page, 'Your request was sent, but 1 attachment could not be uploaded.')).toBeVisible();
  await button(page, 'OK').click();
  // The double click must not create a second request, so nothing may be left in `others`.
  const [request, ...others] = data.supportRequests.filter(({ subject }) => subject === 'No receipt');
  expect([others.length, files().length]).toEqual([0, 2]);
  await expect(button(page, /^No receipt/)).toHaveCount(1);

  // The support team replies.
  data.supportRequests.update(request?.id ?? 0, { answer_at: request?.created_at });
  await button(page, 'Back').click();
  await page.reload();
  await expect(page.getByLabel('1 new support reply')).toBeVisible();
  await button(page, 'Support').click();
  await button(page, /^No receipt.*New support reply/).click();
  await expect(seen(page, 'Support Team')).toBeVisible();
  await button(page, 'Back').click();
  await button(page, 'Back').click();
  await expect(seen(page, /^Help$/)).toBeVisible();

  await button(page, 'Support').click();
  await button(page, /^No receipt/).click();
  // Any of the three uploads may have been the lost one, so it is looked up by its stored name.
  const missing = names.find((name) => !files().includes(name.replace('.png', '.jpg'))) ?? '';
  await attach(page, missing);
  await field(page, 'Message').fill('Here is the last one.');
  await button(page, 'Send reply').dblclick();
  await expect(seen(page, 'Your support reply was sent successfully.')).toBeVisible();
  expect(files()).toHaveLength(3);
  expect(data.supportComments.filter(({ user }) => user === request?.user)).toHaveLength(1);
});
