import { NavigateHelper } from '@/core/navigation/navigate';
import type { ArgsOf } from '@/core/navigation/pages';

/** What the list of customers is opened for: its `pageType`. */
export const CustomerList = { choose: 0, all: 1, toCollect: 2, toOrder: 3, toDeliver: 4, ordered: 5 } as const;

/** Opens the list to choose a customer. It is a screen of its own: another such list may lie beneath. */
export const chooseCustomer = (callback: ArgsOf<'SupplierStoreList'>[0]['callback']): void =>
  NavigateHelper.pushTo('SupplierStoreList', { pageType: CustomerList.choose, callback });
