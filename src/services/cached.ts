import type { Data, Done } from '@/core/answer';
import { type CallOptions, callOptional } from '@/core/http/http';
import { Md5Utils } from '@/core/http/md5';
import { loadKept } from '@/core/site/loaders';
import { toUrlParameter } from '@/core/utils/records';

/** As `call`, for records that may be an hour old; `reload` asks the server anyway. */
export function callCached<T extends object>(
  apiName: string,
  fields: Data,
  reload: boolean,
  done: Done<Partial<T>>,
  options?: CallOptions,
): void {
  // A digest, since the fields hold the login's token.
  const key = Md5Utils.toMd5(`${apiName}?${toUrlParameter(fields)}`);
  loadKept<Partial<T>>(key, reload, {}, done, (loaded) => callOptional(apiName, fields, loaded, options));
}
