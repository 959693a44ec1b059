// Builds the browser app for a server of its own, into a folder that any web host takes as it is. The settings stand in
// `.env` or in the environment.
import { cpSync, existsSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { build, install, root, stop } from './lib.mjs';

const settings = join(root, '.env');
if (existsSync(settings)) process.loadEnvFile(settings);
// A path would hold until the next start: accounts are kept with their server's host.
if (!/^https?:\/\/[^/]+\/*$/.test(process.env.EXPO_PUBLIC_API))
  stop('Which server? Put EXPO_PUBLIC_API=https://api.example.com into .env, without a path');
// It opens the merchant's keys, and whoever visits a page can read its settings.
delete process.env.EXPO_PUBLIC_CONFIG_KEY;
await install();
const folder = join(root, 'dist', 'site');
const built = await build().catch((error) => stop(error.message));
rmSync(folder, { recursive: true, force: true });
cpSync(built, folder, { recursive: true });
console.log(`The browser app is in ${folder}`);
