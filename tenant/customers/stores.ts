import type { Account } from '../account/seed.ts';
import { type Call, refuse } from '../call.ts';
import { day } from '../dates.ts';
import type { Store } from './seed.ts';

type Owner = Pick<Account, 'login' | 'password' | 'name'>;
type Of = Pick<Call, 'state'>;

/** Gives a store's owner an account to log in with. */
export function openAccount(call: Of, partyId: number, owner: Owner): Account {
  const account: Account = {
    ...owner,
    role: 'registered',
    flag: 1,
    partyId,
    managerId: 1000 + partyId,
    title: `店主 · ${owner.name}`,
    round: 1,
    manager: {},
  };
  call.state.accounts.push(account);
  return account;
}

/** Opens a store with its owner's account. Unless the fields say where it lies, it is next to the first one. */
export function openStore(call: Of, owner: Owner, fields: Partial<Store> = {}): Account {
  const { stores } = call.state;
  const [first] = stores;
  if (!first) return refuse('暂不开放注册');
  const { name, login } = owner;
  const Id = Math.max(...stores.map((one) => one.Id)) + 1;
  const fresh = { Code: `KH${String(Id).padStart(5, '0')}`, Name: name, Contact: name, Tel: login, AddTime: day(0) };
  const plain = { LevelId: 1, LevelName: '普通客户', TagId: 0, TagIds: [], ClerkId: 0 };
  stores.push({ ...first, Id, ...fresh, ...plain, ...fields });
  return openAccount(call, Id, owner);
}

export const findStore = (call: Call, id = call.number('StoreId')): Store =>
  call.state.stores.find((one) => one.Id === id) ?? refuse('客户不存在');

/** The account of a store's owner; stores that came with the seeds may have none. */
export const ownerOf = (call: Call, storeId: number): Account | undefined =>
  call.state.accounts.find((one) => one.flag === 1 && one.partyId === storeId && one.manager.Initiator !== 0);
