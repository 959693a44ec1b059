import type { Operations } from '../call.ts';
import { SITE } from '../site/site.ts';
import { CARE, LEVELS, TAGS, TYPES } from './seed.ts';

const { Proprietor, ProprietorId } = SITE;
const own = { Proprietor, ProprietorId, FKFlag: Proprietor, FKId: ProprietorId };

/** What customers are sorted by. */
export const operations: Operations = {
  'store.level.list': () =>
    LEVELS.map((one, at) => ({ ...one, ...own, IsDefault: at ? 0 : 1, PreviousId: LEVELS[at - 1]?.Id ?? 0 })),
  'store.type.list': () =>
    TYPES.map(({ Id, Name }, at) => ({ Id, TypeName: Name, ...own, IsDefault: at ? 0 : 1, Keyword: '' })),
  'clerk.custom.tag': () => CARE.map((one) => ({ ...one, ...own })),
  'clerk.custom.wxtag': () => TAGS,
};
