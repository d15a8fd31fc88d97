import { execFileSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome'];
const MAC = '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome';

function installed(): string | undefined {
  const folders: string[] = (process.env.PATH ?? '').split(delimiter);
  return [...folders.flatMap((folder) => NAMES.map((name) => join(folder, name))), MAC].find(existsSync);
}

/** The browser that a development dependency brings, with the libraries and fonts that it needs. */
async function bundled(): Promise<string> {
  // It unpacks and finds those libraries only where it believes to run on such a server.
  process.env.AWS_LAMBDA_JS_RUNTIME ??= 'nodejs20.x';
  const { default: chromium } = await import('@sparticuz/chromium');
  const path = await chromium.executablePath();
  try {
    execFileSync(path, ['--version'], { stdio: 'ignore' });
  } catch {
    throw new Error('No browser can start here: install Chromium or Chrome, or name one in CHROME_PATH.');
  }
  return path;
}

/** Chrome or Chromium: the one in the setting CHROME_PATH, else the machine's own, else the bundled one. */
export async function findBrowser(): Promise<string> {
  const given = process.env.CHROME_PATH;
  if (given && !existsSync(given)) throw new Error(`There is no browser at CHROME_PATH (${given}).`);
  return given || installed() || bundled();
}

/** Finds it once, before the first browser journey. */
export default async function prepareJourneys(): Promise<void> {
  process.env.CHROME_PATH = await findBrowser();
}
