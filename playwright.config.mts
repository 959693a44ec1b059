import { defineConfig } from '@playwright/test';
import { findChromium, zone } from './scripts/lib.mjs';

// Journeys hold at any pace, see `tests/app.ts`.
const slower = Number(process.env.SLOWER ?? 1);
process.env.TZ = zone;

export default defineConfig<object, { dialect: boolean }>({
  testDir: 'tests',
  globalSetup: './tests/setup.ts',
  fullyParallel: true,
  timeout: 90_000 * slower,
  expect: { timeout: 15_000 * slower },
  reporter: [['list']],
  projects: [
    { name: 'journeys' },
    // What people live on holds on the oldest servers too, see `tenant/dialect.ts`.
    { name: 'oldest server', grep: /@dialect/, use: { dialect: true } },
  ],
  use: {
    viewport: { width: 390, height: 844 },
    locale: 'zh-CN',
    timezoneId: zone,
    actionTimeout: 15_000 * slower,
    screenshot: 'only-on-failure',
    launchOptions: { executablePath: findChromium(), slowMo: Number(process.env.PAUSE ?? 0) },
  },
});
