/*
 * Follows one task through its states, Assigned, In progress, Completed and Approved, on two
 * phones at once. The leader works in a second browser session while the employee uses the page of
 * the test. After one side acts, the other refreshes or reopens its page before its status is
 * checked, so both views are compared with the same backend.
 */
import type { Page } from '@playwright/test';
import { button, choose, expect, field, newPhone, openProfile, seen, signIn, test } from './journey';

/**
 * Both phones find the task by this title: `task` takes the last visible match, goes up to its
 * parent element and looks for the status inside it.
 */
const TITLE = 'Wash the window';

/** The status of the task on this page. */
const task = (page: Page, status: string) =>
  page.getByText(TITLE, { exact: true }).filter({ visible: true }).last().locator('xpath=..').getByText(status);

test('a leader assigns a task, an employee completes it, and the leader approves it', async ({
  page: employee,
  browser,
  server,
}) => {
  const leader = await newPhone(browser);
  await signIn(leader, 'owner');
  await openProfile(leader);
  await button(leader, /^Organization View/).click();
  await button(leader, 'Open team tasks').click();
  await choose(leader, /^Member/, 'Samuel Adeyemi');
  await field(leader, 'Title').fill(TITLE);
  await button(leader, 'Assign').dblclick();
  await expect(task(leader, 'Assigned')).toBeVisible();
  // The double click on Assign must leave a single task.
  expect(server.backend.data.tasks.filter(({ title }) => title === TITLE)).toHaveLength(1);

  // The notification opens the task.
  await signIn(employee, 'cashier');
  await button(employee, /^Notifications/).click();
  await button(employee, /You have a new task/).click();
  await expect(seen(employee, 'Task detail')).toBeVisible();
  await expect(task(employee, 'Assigned')).toBeVisible();
  await button(employee, `Start ${TITLE}`).click();
  await expect(task(employee, 'In progress')).toBeVisible();

  // The leader's list was loaded before the start, so it has to be refreshed to show the new
  // status.
  await button(leader, 'Refresh').click();
  await expect(task(leader, 'In progress')).toBeVisible();

  await button(employee, `Complete ${TITLE}`).click();
  await expect(task(employee, 'Completed')).toBeVisible();

  // The list reloads when it is opened again.
  await button(leader, 'Back').click();
  await button(leader, 'Open team tasks').click();
  await button(leader, `Approve ${TITLE}`).click();
  await expect(task(leader, 'Approved')).toBeVisible();

  await button(employee, 'Refresh').click();
  await expect(task(employee, 'Approved')).toBeVisible();
});
