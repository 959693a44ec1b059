// Runs one operation of the stand-in tenant on fresh records and prints its content:
//   npm run operation order.cart.count -- as=store PageIndex=1
// Without a name it lists the operations that the app sends and the tenant does not know yet.
import { readdirSync, readFileSync } from 'node:fs';
import { install } from './lib.mjs';

await install();
await import('./typescript.mjs');
const [name = '', ...pairs] = process.argv.slice(2);
const { Call, tokenOf } = await import('../tenant/call.ts');
const { loadOperations } = await import('../tenant/operations.ts');
const { createState } = await import('../tenant/state.ts');

const fields = Object.fromEntries(pairs.map((pair) => [pair.split('=')[0], pair.slice(pair.indexOf('=') + 1)]));
const state = createState(fields.scenario);
const login = state.accounts.find((one) => [one.login, one.role].includes(fields.as));
if (login) fields.Token = tokenOf(login);
else if (fields.as) console.log(`There is no account ${fields.as}.`);
const all = await loadOperations();
if (!name) {
  const src = new URL('../src/', import.meta.url);
  const files = readdirSync(src, { recursive: true }).filter((file) => /(?<!\.test)\.tsx?$/.test(file));
  const sent = files.flatMap((file) => {
    const text = readFileSync(new URL(file.replaceAll('\\', '/'), src), 'utf8');
    return [
      ...text.matchAll(/(?:\b(?!callScript)(?:call|send|request)\w*(?:<[^(]*>)?\(\s*|apiName: )'(\w+(?:\.\w+)+)'/g),
    ].map((one) => one[1]);
  });
  // Staff's cart is sent only the end of their names, as in 'packed.change'.
  const known = [...all.keys()].map((one) => `.${one}`);
  console.log(
    [...new Set(sent)]
      .filter((one) => !known.some((name) => name.endsWith(`.${one.toLowerCase()}`)))
      .sort()
      .join('\n') || 'Nothing is missing.',
  );
  process.exit(0);
}
const operation = all.get(name.toLowerCase());
if (!operation) {
  const near = [...all.keys()].filter((one) => one.includes(name.toLowerCase()));
  console.log(near.length ? near.join('\n') : `There is no operation ${name}.`);
  process.exit(1);
}
try {
  console.log(JSON.stringify((await operation(new Call(fields, state))) ?? null, null, 2));
} catch (error) {
  console.log(error instanceof Error ? `Refused: ${error.message}` : error);
  process.exitCode = 1;
}
