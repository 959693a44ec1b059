import { Platform } from 'react-native';
import type { Done } from '@/core/answer';
import { user } from '@/core/context/account';
import type { ListPage } from '@/core/flow/pagedList';
import { call, callList, callPage, callRecord } from '@/core/http/http';
import { joinPictures } from '@/core/http/upload';
import type { SelectImage } from '@/core/utils/fileUtils';
import { cdata, toXml } from '@/core/utils/xml';
import { userToken } from '@/services/identity';
import { type Paging, whichPage } from '@/services/paged';
import type { LocatedAddress } from '@/services/places/area';

/** A clerk's call at a customer's shop. */
export interface Visit {
  Id: number;
  StoreId?: number;
  StoreName?: string;
  Province?: string;
  City?: string;
  Area?: string;
  Address?: string;
  AddTime?: string;
  /** Metres from the customer's place; -1 when it has none. */
  Distance?: number;
  Content?: string;
  /** Paths joined by ",". */
  Picture?: string;
}

export interface VisitQuery extends Paging {
  /** Without one: who is logged in. */
  clerkId?: number;
  storeId?: number;
  /** A month or a day. */
  signDate?: string;
}

export interface VisitInput extends Partial<LocatedAddress> {
  storeId: number;
  content?: string;
  images?: readonly SelectImage[];
}

const V3_1 = { version: '3.1' };

/** The visits that clerks pay to customers. */
export const visits = {
  /** Newest first. */
  getSignBookList(query: VisitQuery, done: Done<ListPage<Visit>>): void {
    const { clerkId, storeId = 0, signDate } = query;
    const fields = {
      ...whichPage(query),
      ClerkId: clerkId || user.fkId,
      Orderby: toXml({ AddTime: 'DESC' }),
      Token: userToken(),
      ...(storeId > 0 && { ClientFlag: 1, ClientId: storeId }),
      ...(signDate && { Condition: toXml({ SignDate: signDate }) }),
    };
    callPage('supplier.signbook.page', fields, done, V3_1);
  },

  getSignBookInfo: (id: number, done: Done<Visit>): void =>
    callRecord('supplier.signbook.info', { Id: id }, done, V3_1),

  /** Records a visit; one whose photos can't be stored is not sent. */
  saveSignBook(visit: VisitInput, done: Done<unknown>): void {
    joinPictures(visit.images, ',', (ok, pictures) => {
      if (!ok) return done(false, pictures);
      const fields = {
        ClientFlag: 1,
        ClientId: visit.storeId,
        Longitude: visit.longitude || 0,
        Latitude: visit.latitude || 0,
        Province: visit.province || '',
        City: visit.city || '',
        Area: visit.area || '',
        Address: visit.address || '',
        Content: cdata(visit.content).text,
        Picture: pictures,
        DeviceSN: Platform.OS,
        Token: userToken(),
      };
      call('supplier.signbook.add', fields, done, V3_1);
    });
  },

  /** How many customers were visited on each day of a month; the days are written as "yyyyMMdd". */
  getVisitMonthReport(
    { clerkId, year, month }: { clerkId?: number; year: number; month: number },
    done: Done<{ SignDate: string | number; ClientCount: number }[]>,
  ): void {
    const fields = { Token: userToken(), ClerkId: clerkId || user.fkId, Year: year, Month: month };
    callList('supplier.signbook.monthreport', fields, done, V3_1);
  },
};
