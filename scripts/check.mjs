// Checks lint and unit tests of some folders only, and all types: `npm run check -- src/models tenant`
import { spawnSync } from 'node:child_process';
import { install } from './lib.mjs';

// What is missing, npx would fetch by these names, which belong to others' packages.
await install();
const folders = process.argv.slice(2);
const run = (args) => {
  const { status, stdout, stderr } = spawnSync('npx', args, { encoding: 'utf8' });
  return { code: status, text: `${stdout}${stderr}`.trim() };
};

// All of them: what was changed here may break what stands elsewhere.
const types = run(['tsc', '--pretty', 'false']);
const lint = run(['biome', 'check', '--max-diagnostics=60', ...folders]);
const tests = run(['vitest', 'run', '--passWithNoTests', ...folders]);

console.log(types.code ? `types:\n${types.text}` : 'types: fine');
console.log(lint.code ? `lint:\n${lint.text}` : 'lint: fine');
console.log(tests.code ? `tests:\n${tests.text}` : `tests: fine\n${tests.text.split('\n').slice(-6).join('\n')}`);
process.exitCode = types.code || lint.code || tests.code ? 1 : 0;
