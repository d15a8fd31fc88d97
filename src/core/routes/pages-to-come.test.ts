/*
 * Compares `isBuilt` with the page files on disk, by the names in `APP_ROUTES`, so a difference
 * shows which route is off.
 */
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { APP_ROUTES } from './app-routes';
import { isBuilt } from './pages-to-come';

/**
 * "/(app)/(root)/org/index" becomes "/org", and "/index" becomes "/" instead of an empty text.
 */
const plain = (path: string) => path.replace(/\/\([^/]*\)/g, '').replace(/\/index$/, '') || '/';

test('links show exactly for the pages that exist', () => {
  // These paths are relative and have no leading slash.
  const files = readdirSync(join(__dirname, '../../app'), { recursive: true, encoding: 'utf8' });
  const pages = new Set(
    files
      .filter((file) => /\.tsx$/.test(file) && !/_layout|\+/.test(file))
      .map((file) => plain(`/${file.slice(0, -4)}`)),
  );
  const names = Object.entries(APP_ROUTES);
  expect(names.filter(([, path]) => isBuilt(path)).map(([name]) => name)).toEqual(
    names.filter(([, path]) => pages.has(plain(path))).map(([name]) => name),
  );
});
