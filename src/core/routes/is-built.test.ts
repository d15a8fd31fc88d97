/*
 * Checks `isBuilt` on real routes of the app, in both directions.
 */
import { APP_ROUTES } from './app-routes';
import { isBuilt } from './is-built';

test('links show for pages that are there and offered', () => {
  const { workspaceHome, orgCustomerDetail, orgHistorySales, orgManagerOrganizationJobs, employeeHome, employeeTasks } =
    APP_ROUTES;
  // The filter keeps pages that fail, so a broken run names them.
  expect([workspaceHome, orgCustomerDetail, orgHistorySales, '/'].filter((page) => !isBuilt(page))).toEqual([]);
  // A layout has a file but is no page.
  expect(['/org/nowhere', '/org/history/sales/_layout'].filter(isBuilt)).toEqual([]);
  expect([orgManagerOrganizationJobs, employeeHome, employeeTasks].filter(isBuilt)).toEqual([]);
});
