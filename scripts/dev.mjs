// Like `npm start`, but changes in the app's sources show at once in the browser.
import { spawn } from 'node:child_process';
import { createServer } from 'node:net';
import { join } from 'node:path';
import { EXPO, endWithNpm, install, root, startTenant } from './lib.mjs';

await install();
const free = await new Promise((resolve) => {
  const probe = createServer().listen(0, '127.0.0.1', () => {
    const { port } = probe.address();
    probe.close(() => resolve(port));
  });
});
const env = { ...process.env, ...EXPO, CI: '', EXPO_NO_TYPESCRIPT_SETUP: '1' };
// Not by npx, which would leave it running.
const expo = join(root, 'node_modules', 'expo', 'bin', 'cli');
const bundler = spawn(process.execPath, [expo, 'start', '--localhost', '--port', String(free)], {
  cwd: root,
  env,
  stdio: ['ignore', 'pipe', 'pipe'],
});
bundler.stdout.on('data', (text) => /error|unable/i.test(text) && process.stdout.write(text));
bundler.stderr.on('data', (text) => /^Skipping TypeScript/.test(text) || process.stderr.write(text));
bundler.on('exit', (code) => process.exit(code ?? 1));
process.on('exit', () => bundler.kill());
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => process.exit(0));
endWithNpm();
const { url } = await startTenant({ TENANT_APP: `http://127.0.0.1:${free}` });
console.log(`Tessaly: ${url} (the first page takes a moment)`);
