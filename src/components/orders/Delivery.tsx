import { useState } from 'react';
import { ScrollView, View } from 'react-native';
import { Block, useAsked } from '@/components/figures/Block';
import { Address } from '@/components/places/Address';
import { AreaSelect } from '@/components/places/AreaSelect';
import type { Region } from '@/components/places/RegionPicker';
import { reading } from '@/core/answer';
import { NoData } from '@/kit/lists/NoData';
import { overlayStyles } from '@/kit/overlays/overlayStyles';
import { pageStyles } from '@/kit/pageStyles';
import { AuthorizeService } from '@/services/account/authorize';
import { type AreaAddress, StoreAddressService, toAreaAddress } from '@/services/places/address';

export interface DeliveryProps {
  /** The store whose addresses are listed; the logged-in one unless given. */
  fkId?: number;
  defaultAddressId?: number;
  chooseAddressBack?: (address: AreaAddress) => void;
  chooseAreaBack?: (region: Region) => void;
}

/** Asks where to deliver: one of the store's addresses, or any area. The body of a sheet with a height of its own. */
export function Delivery({
  fkId = AuthorizeService.getFKId(),
  defaultAddressId = 0,
  chooseAddressBack,
  chooseAreaBack,
}: DeliveryProps) {
  const addresses = useAsked<AreaAddress[]>((done) =>
    StoreAddressService.loadUserAddressList(
      { fkId },
      reading((rows) => rows.map(toAreaAddress), done),
    ),
  );
  const [chosen, setChosen] = useState(defaultAddressId);

  return (
    <View style={pageStyles.flex1}>
      <ScrollView style={pageStyles.flex1}>
        <Block of={addresses} shape="rows">
          {(rows) =>
            rows.length ? (
              rows.map((row) => (
                <Address
                  key={row.id}
                  {...row}
                  showDefault
                  isChecked={row.id === chosen}
                  onCallBackEvent={() => {
                    setChosen(row.id);
                    chooseAddressBack?.(row);
                  }}
                />
              ))
            ) : (
              <NoData text="还没有收货地址" />
            )
          }
        </Block>
      </ScrollView>
      <View style={overlayStyles.footer}>
        <AreaSelect
          type="primary"
          title="选择指定区域"
          style={overlayStyles.footerBtn}
          onCallBack={(region) => chooseAreaBack?.(region)}
        />
      </View>
    </View>
  );
}
