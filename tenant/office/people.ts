import { type Call, refuse } from '../call.ts';
import type { State } from '../state.ts';
import type { Staff } from './seed.ts';

/** Who of the wholesaler's people calls. */
export function colleague(call: Call): Staff {
  const { flag, managerId } = call.caller;
  const found = flag === 1 ? undefined : call.state.staff.find((one) => one.Id === managerId);
  return found ?? refuse('没有权限');
}

export const nameOf = ({ staff }: State, id: number): string => staff.find((one) => one.Id === id)?.Name ?? '';

/** A page of the people whose name or number holds the word. */
export function people(call: Call) {
  colleague(call);
  const word = call.text('Keyword').trim();
  const rows = call.state.staff.filter((one) => (one.Name + one.Mobile).includes(word));
  return call.counted(rows.map(({ Id, Name, Mobile, Face }) => ({ Id, Name, UserName: Mobile, Face })));
}
