import { type Call, type Operations, refuse } from '../call.ts';
import { type Rule, rules } from './attendance.ts';
import { colleague, nameOf } from './people.ts';

const person = (call: Call) => (userid: number) => {
  const name = nameOf(call.state, userid);
  return { userid, Name: name, UserName: name };
};

const find = (call: Call, id: number) => rules(call).find((one) => one.Id === id) ?? refuse('打卡规则不存在');

function list(call: Call) {
  colleague(call);
  return call.page(rules(call)).map(({ Id, groupname, reporters, slots, places }) => {
    return { Id, groupname, Reporter: reporters.map(person(call)), DateDiffer: slots, Location: places };
  });
}

function detail(call: Call) {
  colleague(call);
  const { Id, groupname, staff, reporters, slots, places } = find(call, call.number('wxoptionId'));
  return {
    wxcheckinoption: { Id, groupname },
    punchstaff: staff.map(person(call)),
    report: reporters.map(person(call)),
    clocktime: slots,
    punchposition: places,
  };
}

/** Saves the rule that a text of elements describes. Whoever it names leaves other rules. */
function save(call: Call): number {
  colleague(call);
  const text = call.xml('Content');
  const all = rules(call);
  const known = Number(text.get('Id')) ? find(call, Number(text.get('Id'))) : undefined;
  const people = (name: string) => text.all(name).map((one) => Number(one.get('UserId')));
  let slotId = Math.max(0, ...all.flatMap((one) => one.slots.map((slot) => slot.Id)));
  const rule: Rule = {
    Id: known?.Id ?? Math.max(0, ...all.map((one) => one.Id)) + 1,
    groupname: text.get('groupname') || refuse('请输入规则名称'),
    staff: people('UserList'),
    reporters: people('Reporter'),
    slots: text.all('DateDiffer').map((one) => {
      const id = Number(one.get('Id'));
      // A part of one stands for a slot that is new.
      if (id < 1) slotId += 1;
      const hours = { WorkTime: one.get('WorkTime'), OffWorkTime: one.get('OffWorkTime') };
      return { Id: id < 1 ? slotId : id, Day: one.get('Day'), ...hours };
    }),
    places: text.all('Location').map((one) => ({
      MapId: one.get('MapId'),
      LocationTitle: one.get('LocationTitle'),
      Address: one.get('Address'),
      Lng: Number(one.get('Lng')),
      Lat: Number(one.get('Lat')),
      Distance: Number(one.get('Distance')),
    })),
  };
  for (const other of all) {
    if (other.Id !== rule.Id) other.staff = other.staff.filter((id) => !rule.staff.includes(id));
  }
  if (known) Object.assign(known, rule);
  else all.unshift(rule);
  return rule.Id;
}

export const operations: Operations = {
  'oa.approval.rule.list': list,
  'oa.approval.rule.details': detail,
  'oa.approval.rule.add': save,
  'oa.approval.rule.edit': save,
  'oa.approval.rule.del': (call) => {
    colleague(call);
    const all = rules(call);
    all.splice(all.indexOf(find(call, call.number('GroupId'))), 1);
  },
};
