// Checks everything: types, lint, unit tests, journeys in a browser. With arguments only the journeys that they name:
//   npm test -- tests/start.spec.ts:6        npm test -- -g "part of a name"
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { availableParallelism, cpus, tmpdir } from 'node:os';
import { join, relative } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { build, install, installBrowser, root, run } from './lib.mjs';

const wanted = process.argv.slice(2);
const notes = mkdtempSync(join(tmpdir(), 'tessaly-'));
let passed = 0;
let failed = 0;

/** How many processors other work leaves free, seen for a second. */
async function freeProcessors() {
  const times = () => cpus().map((one) => [one.times.idle, Object.values(one.times).reduce((sum, time) => sum + time)]);
  const before = times();
  await pause(1000);
  return times().reduce((free, [idle, all], at) => free + (idle - before[at][0]) / (all - before[at][1] || 1), 0);
}

const clean = (text) => String(text ?? '').replace(new RegExp(`${String.fromCharCode(27)}\\[[\\d;]*m`, 'g'), '');
const head = (text, lines) => clean(text).trim().split('\n').slice(0, lines).join('\n  ');

function fail(what, message, again) {
  failed += 1;
  console.log(`✗ ${what}\n  ${message}\n  again: ${again}`);
}

const read = (file) => {
  try {
    return JSON.parse(readFileSync(file, 'utf8'));
  } catch {
    return null;
  }
};

async function check(name, args, again) {
  const { code, text } = await run('npx', args);
  const said = clean(text).replace(/^(Checked|Found|check ━).*|^.*Some errors were emitted.*/gm, '');
  if (code) fail(name, head(said, 12), again);
  else passed += 1;
}

async function unit() {
  const file = join(notes, 'unit.json');
  const { text } = await run('npx', ['vitest', 'run', '--reporter=json', `--outputFile=${file}`]);
  const report = read(file);
  if (!report) return fail('unit tests', head(text, 12), 'npx vitest run');
  passed += report.numPassedTests;
  for (const suite of report.testResults) {
    const path = relative(root, suite.name);
    const broken = suite.assertionResults.filter((one) => one.status === 'failed');
    for (const one of broken)
      fail(`${path}: ${one.fullName}`, head(one.failureMessages[0], 3), `npx vitest run ${path}`);
    if (suite.status === 'failed' && !broken.length) fail(path, head(suite.message, 3), `npx vitest run ${path}`);
  }
}

const specsOf = (suite) => [...(suite.specs ?? []), ...(suite.suites ?? []).flatMap(specsOf)];

/** Says twice a minute how far the journeys are. */
function progress() {
  let said = Date.now();
  return (text) => {
    const [count] = text.match(/\d+\/\d+(?=\])/) ?? [];
    if (!count || Date.now() - said < 30_000) return;
    said = Date.now();
    console.log(`Journeys: ${count.replace('/', ' of ')}`);
  };
}

async function journeys(env) {
  const file = join(notes, 'journeys.json');
  // One slip of a busy machine among a thousand journeys must not cost the run; it is named all the same.
  const how = ['--reporter=line,json', `--workers=${workers}`, `--retries=${wanted.length ? 0 : 1}`];
  const noted = { ...env, PLAYWRIGHT_JSON_OUTPUT_NAME: file };
  const { text } = await run('npx', ['playwright', 'test', ...how, ...wanted], noted, progress());
  const report = read(file);
  for (const error of report?.errors ?? []) fail('journeys', head(error.message, 12), 'npm test -- tests');
  if (!report) return fail('journeys', head(text, 12), 'npx playwright test');
  for (const spec of report.suites.flatMap(specsOf)) {
    const error = spec.tests.flatMap((one) => one.results).flatMap((one) => one.errors)[0];
    const place = `tests/${spec.file}:${spec.line}`;
    const [skipped] = spec.tests.filter(({ status }) => status === 'skipped');
    if (skipped) {
      const why = skipped.annotations.find(({ type }) => type === 'skip');
      console.log(`- ${place}: ${spec.title}\n  not tried: ${why?.description}`);
      continue;
    }
    if (spec.ok) {
      passed += 1;
      if (error) console.log(`! ${place}: ${spec.title}\n  only at the second try: ${head(error.message, 6)}`);
    } else fail(`${place}: ${spec.title}`, head(error?.message, wanted.length ? 30 : 6), `npm test -- ${place}`);
  }
}

await install();
// On a machine that is busy with other work, fewer journeys at once pass sooner than many. CI does no other.
const free = process.env.CI ? 8 : Math.round(await freeProcessors());
const workers = Math.min(8, Math.max(2, Math.min(availableParallelism(), free)));
const ready = Promise.all([build(), installBrowser()]).then(
  ([folder]) => ({ TENANT_APP: folder }),
  (error) => fail('browser app', error.message, 'npm start'),
);
if (!wanted.length) {
  await Promise.all([
    check('types', ['tsc', '--pretty', 'false'], 'npm run types'),
    check('lint', ['biome', 'check', '--reporter=concise', '.'], 'npm run lint'),
    check('unused code', ['knip'], 'npm run unused'),
    unit(),
  ]);
}
const env = await ready;
if (env) await journeys(env);
rmSync(notes, { recursive: true, force: true });
console.log(`${passed} passed, ${failed} failed`);
process.exitCode = failed ? 1 : 0;
