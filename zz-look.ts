/*
 * Serves the built web app on a local backend, signs in through Chromium and saves screenshots of
 * the supplier pages named on the command line. Page errors and console warnings are printed along
 * the way.
 */
import { chromium } from '@playwright/test';
import { serve } from './dev-backend/serve';
/**
 * Paths come fourth, so the three values before them must be given too. With no paths the script
 * only signs in.
 */
const [,, who='owner', dark='light', suppliers='14', ...paths] = process.argv;
(async()=>{
  // Port 0 lets the system pick a free port, so the address is read back from server.url.
  const server = await serve({ port: 0, staticDir: 'dist/preview-web', suppliers: Number(suppliers) });
  const browser = await chromium.launch({ executablePath: '/usr/bin/chromium' });
  const context = await browser.newContext({ baseURL: server.url, viewport: { width: 360, height: 740 }, colorScheme: dark as 'dark' });
  const page = await context.newPage();
  page.on('pageerror', (e) => console.log('PAGEERROR', e.message));
  page.on('console', (m) => { if (['error','warning'].includes(m.type())) console.log(m.type(), m.text().slice(0,300)); });
  await page.goto('/sign-in');
  await page.getByPlaceholder('Enter your email').fill(`${who}@acme.example`);
  await page.getByPlaceholder('Enter your password').fill('Demo-Pass-1');
  await page.getByRole('button', { name: /Sign In/ }).click();
  // Leaving the sign-in address is the sign that the login worked; otherwise this wait times out.
  await page.waitForURL((u) => !/sign-in/.test(u.href));
  await page.waitForTimeout(2500);
  const idOf = (name: string) => server.backend.data.organizations.find((o) => o.name === name)?.id;
  for (const [i, raw] of paths.entries()) {
    // A name that is not found puts the text "undefined" in the path.
    const path = raw.replace('{balogun}', String(idOf('Balogun Wholesale'))).replace('{adire}', String(idOf('Adire Collective'))).replace('{closed}', String(idOf('Idumota Closed Market')));
    await page.goto(`/org/manager/suppliers${path}`);
    await page.waitForTimeout(2200);
    const name = `${who}-${dark}-${i}`;
    await page.screenshot({ path: `/tmp/h/network-shots/${name}.png` });
    // the rest of a long page
    const more = await page.evaluate(() => { let n = 0; for (const e of document.querySelectorAll('div')) if (e.checkVisibility() && e.scrollHeight > e.clientHeight + 40 && getComputedStyle(e).overflowY !== 'hidden' && getComputedStyle(e).overflowY !== 'visible') { e.scrollTop = 99999; n++; } return n; });
    // Taken only if at least one pane was scrolled, after a pause for newly shown rows to draw.
    if (more) { await page.waitForTimeout(500); await page.screenshot({ path: `/tmp/h/network-shots/${name}-end.png` }); }
  }
  await browser.close(); await server.close(); process.exit(0);
})();
