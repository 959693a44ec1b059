import { NO_PLACE, PlaceRows } from '@/components/places/PlaceRows';
import { TextRow } from '@/kit/fields/InputRow';
import { PullPicker } from '@/kit/fields/pickers';
import { ListRow } from '@/kit/lists/ListRow';
import type { LocatedAddress } from '@/services/places/area';
import type { DocumentWay } from '@/services/stock/stockDocuments';

/** How the goods of a document travel, and where from or to. */
export interface Shipping extends LocatedAddress {
  /** Somebody fetches them. */
  isPickup: boolean;
  remark: string;
}

export const NO_SHIPPING: Shipping = { ...NO_PLACE, isPickup: false, remark: '' };

/** How a document of the depot travels. */
export const shippingOf = (head: DocumentWay): Shipping => ({
  ...NO_SHIPPING,
  province: head.ShipAddressProvince ?? '',
  city: head.ShipAddressCity ?? '',
  area: head.ShipAddressArea ?? '',
  address: head.ShipAddressDetail ?? '',
  remark: head.Remark ?? '',
  isPickup: head.MoveMode === 'ZT',
});

/** What documents keep of it. */
export const keptOf = ({ province, city, area, address, isPickup, remark }: Shipping) => ({
  province,
  city,
  area,
  address,
  isPickup,
  remark,
  longitude: 0,
  latitude: 0,
});

const WAYS = ['配送', '自提'];

/** As documents keep it: "DELIVERY" brought, "ZT" fetched. */
export const moveText = (mode?: string): string => (mode ? WAYS[mode === 'DELIVERY' ? 0 : 1] : '');

interface ShippingRowsProps {
  /** "发货地址" or "收货地址". */
  place: string;
  value: Shipping;
  required?: boolean;
  onChange: (part: Partial<Shipping>) => void;
}

/** The lower half of a stock document's form. */
export function ShippingRows({ place, value, required, onChange }: ShippingRowsProps) {
  const { isPickup, remark } = value;
  const way = isPickup ? 1 : 0;
  return (
    <>
      <ListRow
        title="运送方式"
        required={required}
        detail={WAYS[way]}
        onPress={() => PullPicker.show('选择运送方式', WAYS, way, (_, index) => onChange({ isPickup: index === 1 }))}
      />
      <PlaceRows title={place} value={value} required={required} onChange={onChange} />
      <TextRow
        title="备注"
        isLast
        value={remark}
        placeholder="请输入备注"
        onChangeText={(text) => onChange({ remark: text })}
      />
    </>
  );
}
