import { useEffect, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { AccountAddress, type AreaAddress, toAreaAddress } from '@/services/address';
import { Authorize } from '@/services/authorize';
import { overlayStyles } from '../overlayStyles';
import { pageStyles } from '../pageStyles';
import { Toast } from '../Toast';
import { Address } from './Address';
import { AreaSelect } from './AreaSelect';
import { NoData } from './NoData';
import type { Region } from './RegionPicker';

export interface DeliveryProps {
  /** The store whose addresses are listed; the logged-in one unless given. */
  fkId?: number;
  defaultAddressId?: number;
  chooseAddressBack?: (address: AreaAddress) => void;
  chooseAreaBack?: (region: Region) => void;
}

/** Asks where to deliver: one of the store's addresses, or any area. The body of a sheet with a height of its own. */
export function Delivery({
  fkId = Authorize.getFKId(),
  defaultAddressId = 0,
  chooseAddressBack,
  chooseAreaBack,
}: DeliveryProps) {
  const [rows, setRows] = useState<AreaAddress[]>();
  const [chosen, setChosen] = useState(defaultAddressId);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the addresses are those of the store it opened for
  useEffect(() => {
    AccountAddress.loadUserAddressList({ fkId }, (ok, answer) => {
      if (ok) setRows(answer.map(toAreaAddress));
      else Toast.message(answer);
    });
  }, []);

  return (
    <View style={pageStyles.flex1}>
      <ScrollView style={pageStyles.flex1}>
        {rows?.length === 0 ? <NoData text="还没有收货地址" /> : null}
        {rows?.map((row) => (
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
        ))}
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
