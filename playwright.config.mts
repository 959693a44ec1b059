import { availableParallelism, loadavg } from 'node:os';
import { defineConfig } from '@playwright/test';
import { findChromium } from './scripts/lib.mjs';

// On a machine that is busy with other work, fewer at once pass sooner than many. A CI run has its machine to itself,
// whatever the load was a minute before.
const free = process.env.CI ? availableParallelism() : Math.round(availableParallelism() - loadavg()[0]);

// Journeys hold at any pace, see `tests/app.ts`.
const slower = Number(process.env.SLOWER ?? 1);

export default defineConfig<object, { dialect: boolean }>({
  testDir: 'tests',
  globalSetup: './tests/setup.ts',
  fullyParallel: true,
  workers: Math.min(8, Math.max(2, free)),
  // One slip of a busy machine among a thousand journeys must not cost a CI run; it is named all the same.
  retries: process.env.CI ? 1 : 0,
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
    timezoneId: 'Asia/Shanghai',
    actionTimeout: 15_000 * slower,
    screenshot: 'only-on-failure',
    launchOptions: { executablePath: findChromium(), slowMo: Number(process.env.PAUSE ?? 0) },
  },
});
