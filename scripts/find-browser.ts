import { execFileSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import bundled from '@sparticuz/chromium';

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome'];
const MAC = '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome';

export type Browser = { executablePath: string; args: string[] };

function installed(): string | undefined {
  const folders: string[] = (process.env.PATH ?? '').split(delimiter);
  return [...folders.flatMap((folder) => NAMES.map((name) => join(folder, name))), MAC].find(existsSync);
}

/** Chrome or Chromium by setting or from the machine, else the one that a development dependency brings. */
export async function findBrowser(): Promise<Browser> {
  const given = process.env.CHROME_PATH;
  if (given && !existsSync(given)) throw new Error(`There is no browser at CHROME_PATH (${given}).`);
  const found = given || installed();
  if (found) return { executablePath: found, args: [] };

  const executablePath = await bundled.executablePath();
  try {
    execFileSync(executablePath, ['--version'], { stdio: 'pipe' });
  } catch {
    throw new Error('No browser can start here: install Chromium or Chrome, or name one in CHROME_PATH.');
  }
  return { executablePath, args: bundled.args };
}
