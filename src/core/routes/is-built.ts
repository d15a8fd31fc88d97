import { ctx } from 'expo-router/_ctx';
import { isDeferredRoute } from './route-rules';

const plain = (path: string) => path.replace(/\/\([^/]*\)/g, '').replace(/\/index$/, '') || '/';

const PAGES: ReadonlySet<string> = new Set(
  ctx
    .keys()
    .filter((file: string) => !/_layout|\+/.test(file))
    .map((file: string) => plain(file.slice(1).replace(/\.tsx$/, ''))),
);

/** Whether a page is there and offered: links to one that is still to come, or parked, don't show. */
export const isBuilt = (route: string) => PAGES.has(plain(route)) && !isDeferredRoute(route);
