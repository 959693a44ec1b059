import { openStore } from '../customers/stores.ts';
import type { State } from '../state.ts';
import { bring } from './distributors.ts';

/** The web mall registers a store that has come through a shared link. */
export function enrol(
  { name = '', mobile = '', password = '', sharer = '', address = '' }: Record<string, string>,
  state: State,
) {
  if (!name || !password || !/^1\d{10}$/.test(mobile)) return { message: '请填写正确的店铺名称、手机号码和密码' };
  if (state.accounts.some((one) => one.login === mobile)) return { message: '该手机号码已注册' };
  const place = { Province: '浙江省', City: '杭州市', Area: '余杭区', Address: address };
  const { partyId: StoreId } = openStore({ state }, { login: mobile, password, name }, place);
  const Id = Math.max(...state.addresses.map((one) => one.Id)) + 1;
  state.addresses.push({ Id, StoreId, Name: name, Mobile: mobile, ...place, IsDefault: 1 });
  bring({ state }, StoreId, sharer);
  return { message: '注册成功，请打开手机应用登录' };
}
