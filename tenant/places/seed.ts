import type { CustomerState } from '../customers/seed.ts';
import { SITE } from '../site/site.ts';

export interface PlaceState {
  addresses: Address[];
}

export interface Address {
  Id: number;
  StoreId: number;
  Name: string;
  Mobile: string;
  Province: string;
  City: string;
  Area: string;
  Address: string;
  IsDefault: 0 | 1;
}

export function seedPlaces({ stores }: CustomerState): PlaceState {
  const first = stores.map((store, at): Address => {
    const { Id: StoreId, Contact: Name, Tel: Mobile, Province, City, Area, Address } = store;
    return { Id: at + 1, StoreId, Name, Mobile, Province, City, Area, Address, IsDefault: 1 };
  });
  const place = { Province: '浙江省', City: '杭州市', IsDefault: 0 as const };
  const addresses: Address[] = [
    ...first,
    {
      ...place,
      Id: 901,
      StoreId: 101,
      Name: '王小林',
      Mobile: '13800002047',
      Area: '西湖区',
      Address: '天目山路180号分店',
    },
    {
      ...place,
      Id: 902,
      StoreId: 101,
      Name: '仓管老周',
      Mobile: '13800002048',
      Area: '余杭区',
      Address: '文一西路969号地下仓库',
    },
    // The supplier's own, where returned goods go.
    {
      ...place,
      Id: 903,
      StoreId: SITE.ProprietorId,
      Name: '售后仓',
      Mobile: '13800001290',
      Area: '余杭区',
      Address: '良渚物流园6号库',
    },
    {
      ...place,
      Id: 904,
      StoreId: SITE.ProprietorId,
      Name: '备用仓库',
      Mobile: '13800001291',
      Area: '萧山区',
      Address: '临江物流园2号库',
    },
  ];
  return { addresses };
}
