import type { PageEntries } from '@/frame/entries';
import type { PickPoint } from '@/services/orders/annex';
import type { AreaAddress } from '@/services/places/address';
import type { LocatedAddress } from '@/services/places/area';

declare module '@/core/navigation/pages' {
  interface Pages {
    /** "get" (once, on opening) returns the current address; "set" hands over the chosen one, also on back when one is marked. */
    AddressList: {
      fkId?: number;
      /** 2: a supplier's own addresses, otherwise a store's. */
      fkFlag?: number;
      /** Staff act for a customer. */
      worker?: boolean;
      setDefault?: boolean;
      pageTitle?: string;
      /** The caller's chooser: "get" asks for its current address, "set" hands it the chosen one. */
      onCallBackEvent?: (kind: 'get' | 'set', address?: AreaAddress) => Partial<AreaAddress> | undefined;
    };
    AddressAdd: {
      fkId: number;
      fkFlag: number;
      address?: AreaAddress;
      enableDelete?: boolean;
      callback?: (saved: AreaAddress & { fkId: number; lng: number; lat: number }) => void;
      refresh?: (reload: boolean) => void;
    };
    PickPointList: { defaultId: number; callback: (point: PickPoint) => void };
    AMap: {
      /** 1 picks a position, 2 shows one. */
      pageType?: 1 | 2;
      latitude: number;
      longitude: number;
      address: string;
      title?: string;
      onCallBackEvent?: (place: LocatedAddress) => void;
    };
  }
}

export const routes = {
  AddressList: { load: () => import('./AddressList'), visit: ['AddressList', '收货地址'] },
  AddressAdd: { load: () => import('./AddressAdd'), visit: ['AddressAdd', '新增地址'] },
  PickPointList: { load: () => import('./PickPointList') },
  AMap: { load: () => import('./AMap') },
} satisfies PageEntries;
