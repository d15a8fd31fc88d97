import { ctx } from 'expo-router/_ctx';
import { isDeferredRoute } from './route-rules';

const plain = (path: string) => path.replace(/\/\([^/]*\)/g, '').replace(/\/index$/, '') || '/';

const PAGES: ReadonlySet<string> = new Set(
  ctx
    .keys()
    .filter((file: string) => !/_layout|\+/.test(file))
    .map((file: string) => plain(file.slice(1).replace(/\.tsx$/, ''))),
);

/** The employee area is parked as a whole: its layout leads away from every page in it. */
const isParked = (page: string) => isDeferredRoute(page) || /^\/employee(\/|$)/.test(page);

/** Whether a page is there and offered: links to one that is still to come, or parked, don't show. */
export function isBuilt(route: string): boolean {
  const page = plain(route);
  return PAGES.has(page) && !isParked(page);
}
