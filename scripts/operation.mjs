// Runs one operation of the stand-in tenant on fresh records and prints its content:
//   npm run operation order.cart.count -- as=13800002046 PageIndex=1
import './typescript.mjs';

const [name = '', ...pairs] = process.argv.slice(2);
const { Call, tokenOf } = await import('../tenant/call.ts');
const { loadOperations } = await import('../tenant/operations/index.ts');
const { createState } = await import('../tenant/state.ts');

const fields = Object.fromEntries(pairs.map((pair) => [pair.split('=')[0], pair.slice(pair.indexOf('=') + 1)]));
const state = createState(fields.scenario);
const login = state.accounts.find((one) => one.login === fields.as);
if (login) fields.Token = tokenOf(login);
const all = await loadOperations();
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
