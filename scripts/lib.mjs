// What the project's commands share. Runs on a fresh clone: only Node.js's own modules are imported here.
import { fork, spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, renameSync, rmSync, statSync, utimesSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import icons from './icons.js';
import { compress, splitShared } from './split.mjs';

export const root = fileURLToPath(new URL('..', import.meta.url));
const builds = join(root, 'dist', 'web');

const hour = new Date().getUTCHours();
/** Journeys take place in Shanghai; late in its evening farther west, so that no day ends before they do. */
export const zone = hour >= 12 && hour < 16 ? 'Asia/Dubai' : 'Asia/Shanghai';

/** Runs a command quietly; resolves to its exit code and everything it said. `onText` hears it at once. */
export function run(command, args, env = {}, onText = undefined) {
  return new Promise((resolve) => {
    const child = spawn(command, args, {
      cwd: root,
      env: { ...process.env, ...env },
      shell: process.platform === 'win32',
    });
    let text = '';
    const hear = (part) => {
      text += part;
      onText?.(String(part));
    };
    child.stdout.on('data', hear);
    child.stderr.on('data', hear);
    child.on('error', (error) => resolve({ code: 127, text: error.message }));
    child.on('close', (code) => resolve({ code: code ?? 1, text }));
  });
}

export function stop(message) {
  console.error(message);
  process.exit(1);
}

/** Whether every package of the lock file stands in node_modules in its version. */
function isInstalled() {
  const kept = join(root, 'node_modules', '.package-lock.json');
  if (!existsSync(kept)) return false;
  const wanted = JSON.parse(readFileSync(join(root, 'package-lock.json'), 'utf8')).packages;
  const there = JSON.parse(readFileSync(kept, 'utf8')).packages;
  return Object.entries(wanted).every(
    ([path, { version, optional, peer }]) => !path || optional || peer || there[path]?.version === version,
  );
}

/** Installs the packages that are missing. */
export async function install() {
  if (isInstalled()) return;
  console.log('Installing packages …');
  const how = existsSync(join(root, 'node_modules')) ? 'install' : 'ci';
  // Where NODE_ENV is "production", as on many build servers, npm leaves out what the build needs.
  const { code, text } = await run('npm', [how, '--include=dev', '--no-audit', '--no-fund', '--loglevel=error']);
  if (code) stop(`Installing failed: npm ${how}\n${text.slice(-2000)}`);
}

const SOURCES = [
  'index.ts',
  'app.config.js',
  'babel.config.js',
  'metro.config.js',
  'public',
  'package-lock.json',
  'scripts/oldest.js',
  'scripts/split.mjs',
  'src',
];

function fingerprint() {
  const hash = createHash('sha1');
  const add = (path) => {
    if (!existsSync(path)) return;
    if (statSync(path).isDirectory()) for (const name of readdirSync(path).sort()) add(join(path, name));
    // Charts of phones have their library as a text, which the build writes.
    else if (!/(\.test\.tsx?|chartLibrary\.js)$/.test(path))
      hash.update(path.slice(root.length)).update(readFileSync(path));
  };
  for (const source of SOURCES) add(join(root, source));
  for (const name of Object.keys(process.env).sort()) {
    if (name.startsWith('EXPO_PUBLIC_')) hash.update(`${name}=${process.env[name]}`);
  }
  return hash.digest('hex').slice(0, 12);
}

/** For the bundler, which would take the settings of a release out of `.env`. */
export const EXPO = { CI: '1', EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', EXPO_NO_DOTENV: '1' };

/** The folder of the browser app, built anew only when its sources changed. Each state of them has a folder. */
export async function build() {
  icons.writeIcons();
  const folder = join(builds, fingerprint());
  if (!existsSync(folder)) {
    console.log('Building the browser app …');
    const fresh = `${folder}.${process.pid}`;
    const { code, text } = await run('npx', ['expo', 'export', '-p', 'web', '--output-dir', fresh], EXPO);
    if (code) {
      rmSync(fresh, { recursive: true, force: true });
      const said = text.split('\n').filter((line) => line.trim() && !/^Starting|^\s*at /.test(line));
      throw new Error(`The browser app can't be built:\n${said.slice(0, 12).join('\n')}`);
    }
    splitShared(fresh);
    await compress(fresh);
    if (existsSync(folder)) rmSync(fresh, { recursive: true, force: true });
    else renameSync(fresh, folder);
  }
  const now = new Date();
  utimesSync(folder, now, now);
  const age = (name) => now.getTime() - statSync(join(builds, name)).mtimeMs;
  const old = readdirSync(builds).sort((a, b) => age(a) - age(b));
  for (const name of old.slice(4))
    if (age(name) > 3_600_000) rmSync(join(builds, name), { recursive: true, force: true });
  return folder;
}

/** Ends this process with the npm that has started it: npm, when it is killed, leaves it running. */
export function endWithNpm() {
  const { ppid } = process;
  // What npm starts hands its name down, as to a terminal and all that is started there.
  const isOwn = ['start', 'dev'].includes(process.env.npm_lifecycle_event);
  if (isOwn) setInterval(() => process.ppid === ppid || process.exit(0), 1000).unref();
}

/** Starts the stand-in tenant and resolves once it listens: `port`, `url` and the process. It ends with this one. */
export function startTenant(env = {}) {
  return new Promise((resolve, reject) => {
    const child = fork(join(root, 'tenant', 'server.ts'), {
      cwd: root,
      env: { ...process.env, ...env },
      execArgv: ['--import', new URL('./typescript.mjs', import.meta.url).href],
    });
    child.once('message', ({ port }) => resolve({ port, url: `http://127.0.0.1:${port}`, child }));
    child.once('exit', (code) => reject(new Error(`The tenant ended with code ${code}.`)));
  });
}

/** A Chromium on this machine; none: Playwright's own is used, once it has been installed. */
export function findChromium() {
  // The shell draws no browser around the page and takes less than half the processor time.
  const names = [
    'chromium-headless-shell',
    'chromium',
    'chromium-browser',
    'google-chrome',
    'google-chrome-stable',
    'chrome',
  ];
  const folders = (process.env.PATH ?? '').split(delimiter);
  return names.flatMap((name) => folders.map((folder) => join(folder, name))).find((file) => existsSync(file));
}

/** Makes sure that journeys have a browser. */
export async function installBrowser() {
  if (findChromium()) return;
  console.log('Installing a browser …');
  if (process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) {
    await run('apt-get', ['update', '-qq']);
    const debian = await run('apt-get', ['install', '-y', '-qq', 'chromium-headless-shell', 'fonts-noto-cjk'], {
      DEBIAN_FRONTEND: 'noninteractive',
    });
    if (!debian.code && findChromium()) return;
  }
  const own = await run('npx', ['playwright', 'install', 'chromium']);
  if (own.code) stop(`No browser for the journeys: install Chromium.\n${own.text.slice(-800)}`);
}
