// Checks some folders only: types, lint and unit tests. `npm run check -- src/models tenant`
import { spawnSync } from 'node:child_process';

const folders = process.argv.slice(2);
const run = (args, keep) => {
  const r = spawnSync('npx', args, { encoding: 'utf8' });
  const out = `${r.stdout}${r.stderr}`;
  const lines = keep ? out.split('\n').filter(keep).join('\n') : out;
  return { code: r.status, text: lines.trim() };
};

const mine = (line) =>
  folders.some((f) => line.startsWith(f.replace(/\/?$/, ''))) ||
  (/^\s/.test(line) === false && line.startsWith('error'));
const types = run(['tsc', '--pretty', 'false'], mine);
const lint = run(['biome', 'check', '--max-diagnostics=60', ...folders]);
const tests = run(['vitest', 'run', '--passWithNoTests', ...folders]);

console.log(types.text ? `types:\n${types.text}` : 'types: fine');
console.log(lint.code ? `lint:\n${lint.text}` : 'lint: fine');
console.log(tests.code ? `tests:\n${tests.text}` : `tests: fine\n${tests.text.split('\n').slice(-6).join('\n')}`);
process.exitCode = types.text || lint.code || tests.code ? 1 : 0;
