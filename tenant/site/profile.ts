import { records } from '../records.ts';
import { SITE } from './site.ts';

/** What the wholesaler says of itself. */
export const profile = records(() => ({
  Id: SITE.ProprietorId,
  Name: SITE.name,
  Address: '浙江省杭州市余杭区良渚物流园6号库',
  Intro: '饮料、粮油、零食、乳品、酒水批发<br/>整箱起订，次日送达',
}));
