/*
 * Runs the phone's tests in four workers, with a minute for each.
 */
import { defineConfig } from '@playwright/test';

export default defineConfig({
  fullyParallel: true,
  workers: 4,
  timeout: 60_000,
  reporter: 'list',
  outputDir: '../test-results/phone',
});
