import { type Done, reading } from '@/core/answer';
import type { ListPage } from '@/core/flow/pagedList';
import { callList, callNumber, callPage } from '@/core/http/http';

export interface Logistics {
  Id: number;
  Name: string;
}

export interface DepotRow {
  Id: number;
  Name: string;
  Code?: string;
  IsDefault?: number;
}

export interface PickPoint {
  Id: number;
  Name?: string;
  Contact?: string;
  Tel?: string;
  Province?: string;
  City?: string;
  Area?: string;
  Address?: string;
  /** In metres; absent where nobody knows from where. */
  distance?: number;
}

interface Party {
  fkFlag: number;
  fkId: number;
  token: string;
}

const party = ({ fkFlag, fkId, token }: Party) => ({ FKFlag: fkFlag, FKId: fkId, Token: token });

const GET = { method: 'GET' } as const;

/** What order forms need beside the goods. */
export const AnnexService = {
  /** Whether the store's orders ship free of freight. */
  isFreeFreight: (storeId: number, done: Done<boolean>): void =>
    callNumber('store.shop.b2borderfreefreight', { StoreId: storeId }, (ok, answer) =>
      ok ? done(true, answer > 0) : done(false, answer),
    ),

  getLogisticsList: (of: Party, done: Done<Logistics[]>): void =>
    callList('annex.logistics.list', party(of), done, GET),

  getDepotList: (of: Party, done: Done<DepotRow[]>): void => callList('annex.depot.list', party(of), done, GET),

  /** Pick-up points, the nearest first. */
  getPickPointPage(
    query: { latitude?: number; longitude?: number; pageIndex?: number; pageSize?: number },
    done: Done<ListPage<PickPoint>>,
  ): void {
    const fields = {
      lat: query.latitude || 0,
      lng: query.longitude || 0,
      PageIndex: query.pageIndex || 1,
      PageSize: query.pageSize || 10,
    };
    // Without a place the server measures from 0, 0: that says nothing.
    const read = ({ rows, ...page }: ListPage<PickPoint>) => ({
      ...page,
      rows: fields.lat || fields.lng ? rows : rows.map(({ distance: _, ...point }) => point),
    });
    callPage('annex.pickpoint.page', fields, reading(read, done));
  },
};
