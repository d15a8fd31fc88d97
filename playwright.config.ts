import { defineConfig } from '@playwright/test';

// They begin first: whatever is long and comes last, everybody waits for.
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
  // Each step has a limit of its own: this one only ends what would never end, on a busy machine too.
  timeout: 240_000,
  // A machine that is short of breath may cost a journey one try; the report then calls it flaky.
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
