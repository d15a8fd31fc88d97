import { defineConfig } from '@playwright/test';

/** The longest journeys begin first. Otherwise the run would end with one that all others wait for. */
const LONG = /(trade|week|second-tap|sales|affiliate)\.spec/;

export default defineConfig({
  testDir: 'e2e',
  globalSetup: './scripts/find-browser.ts',
  fullyParallel: true,
  workers: 6,
  projects: [
    { name: 'long', testMatch: LONG },
    { name: 'short', testIgnore: LONG },
  ],
  // Each step has its own limit. This one only ends a journey that hangs.
  timeout: 240_000,
  // On a busy machine a journey may fail once. The report then calls it flaky.
  retries: process.env.CI ? 1 : 0,
  expect: { timeout: 15_000 },
  reporter: 'list',
  outputDir: 'test-results',
  use: {
    actionTimeout: 15_000,
    viewport: { width: 360, height: 740 },
    hasTouch: true,
    locale: 'en-NG',
    timezoneId: 'Africa/Lagos',
    screenshot: 'only-on-failure',
    trace: 'on-first-retry',
    launchOptions: {
      executablePath: process.env.CHROME_PATH,
      args: ['--disable-quic', '--disable-background-networking'],
    },
  },
});
