import type { State } from './state.ts';
import { loadFromSubjects } from './subjects.ts';

/** Changes the seeded records; some only leave their name, by which operations set up things in another way. */
export type Scenarios = Record<string, (state: State) => unknown>;

/**
 * Named states of the records, for tests: `app.open({ scenario: 'emptyCart' })`. They stand in the subjects'
 * `scenarios.ts`, each with a line that tells what it holds.
 */
const scenarios: Scenarios = { default: () => {} };
for (const { module } of await loadFromSubjects<{ scenarios: Scenarios }>(/^scenarios\.ts$/)) {
  Object.assign(scenarios, module.scenarios);
}

export function findScenario(name: string): Scenarios[string] {
  const found = scenarios[name];
  if (!found) throw new Error(`No scenario ${name}; there are ${Object.keys(scenarios).join(', ')}`);
  return found;
}
