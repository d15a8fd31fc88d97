import { execFileSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { setTimeout } from 'node:timers/promises';

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome'];
const MAC = '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome';

function installed(): string | undefined {
  const folders: string[] = (process.env.PATH ?? '').split(delimiter);
  return [...folders.flatMap((folder) => NAMES.map((name) => join(folder, name))), MAC].find(existsSync);
}

const starts = (browser: string) => {
  try {
    execFileSync(browser, ['--version'], { stdio: 'ignore' });
    return true;
  } catch {
    return false;
  }
};

/** The browser of a development dependency, which brings the libraries and fonts that it needs. */
async function bundled(): Promise<string> {
  // The package unpacks and finds those libraries only if it believes that it runs on such a server.
  process.env.AWS_LAMBDA_JS_RUNTIME ??= 'nodejs20.x';
  const { default: chromium } = await import('@sparticuz/chromium');
  const path = await chromium.executablePath();
  // All projects on a machine share the browser, so another project may still be unpacking it.
  for (let tries = 0; tries < 60; tries += 1) {
    if (starts(path)) return path;
    await setTimeout(1000);
  }
  throw new Error(`${path} does not start. Delete it, install Chromium or Chrome, or name a browser in CHROME_PATH.`);
}

/** Chrome or Chromium: the one in the setting CHROME_PATH, else the machine's own, else the bundled one. */
export async function findBrowser(): Promise<string> {
  const given = process.env.CHROME_PATH;
  if (given && !existsSync(given)) throw new Error(`There is no browser at CHROME_PATH (${given}).`);
  return given || installed() || bundled();
}

/** Runs once before the browser journeys. */
export default async function prepareJourneys(): Promise<void> {
  process.env.CHROME_PATH = await findBrowser();
}
