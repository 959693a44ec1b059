import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAsked } from '@/components/figures/Block';
import { Address } from '@/components/places/Address';
import { reading } from '@/core/answer';
import { Button } from '@/kit/Button';
import { ChoiceRow } from '@/kit/fields/ChoiceRow';
import { InputRow } from '@/kit/fields/InputRow';
import { Label } from '@/kit/Label';
import { theme } from '@/kit/theme';
import { type AreaAddress, StoreAddressService, toAreaAddress } from '@/services/places/address';
import { RetreatService } from '@/services/returns/retreat';

/** The parcel in which goods go back, or others come for them. */
export interface Parcel {
  courier: string;
  /** The courier's place among those on offer. */
  index?: number;
  number: string;
  /** Where the goods that come instead are sent; an empty one: the store has none. */
  address?: Partial<AreaAddress>;
}

/** As long as nobody knows where the goods go. */
export const NO_ADDRESS = '请选择收货地址';

interface ParcelFormProps {
  start: Parcel;
  /** The first courier is chosen until another one is. */
  takesFirst?: boolean;
  onChange: (parcel: Parcel) => void;
  /** Goods come back for these. */
  chooseAddress?: () => void;
}

export function ParcelForm({ start, takesFirst, onChange, chooseAddress }: ParcelFormProps) {
  const [parcel, setParcel] = useState(start);
  const asked = useAsked<string[]>((done) =>
    RetreatService.getLogisticsList(reading((rows) => rows.map(({ Name }) => Name), done)),
  );
  const couriers = asked.content ?? [];
  const latest = useRef(parcel);
  const change = (part: Partial<Parcel>) => {
    latest.current = { ...latest.current, ...part };
    setParcel(latest.current);
    onChange(latest.current);
  };
  const [first] = couriers;
  // biome-ignore lint/correctness/useExhaustiveDependencies: once it is there
  useEffect(() => {
    if (takesFirst && first && !latest.current.courier) change({ courier: first, index: 0 });
  }, [first]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked for once
  useEffect(() => {
    let open = true;
    if (chooseAddress && !start.address) {
      StoreAddressService.getDefaultAddress((ok, row) => {
        if (ok && open && !latest.current.address) change({ address: row ? toAreaAddress(row) : {} });
      });
    }
    return () => {
      open = false;
    };
  }, []);
  const { courier, number, address } = parcel;

  return (
    <View>
      <ChoiceRow
        title="快递公司"
        placeholder="请选择快递公司"
        asked={asked}
        items={couriers}
        index={couriers.indexOf(courier)}
        onSelected={(at) => change({ courier: couriers[at], index: at })}
      />
      <InputRow
        title="快递单号"
        placeholder="请输入快递单号"
        autoCapitalize="characters"
        isLast={!chooseAddress}
        value={number}
        onChangeText={(text) => change({ number: text.trim() })}
      />
      {chooseAddress ? (
        <View style={styles.address}>
          <Label text="买家地址" />
          {address?.id ? (
            <Address hasLocIcon={false} name={address.name} mobile={address.mobile} detail={address.detail} />
          ) : (
            <Label
              type="gray"
              size="sm"
              style={styles.none}
              text={address ? '未设置收货地址，请新增收货地址' : NO_ADDRESS}
            />
          )}
          <Button size="sm" title="重新选择地址" onPress={chooseAddress} style={styles.choose} />
        </View>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  address: { padding: theme.cardPadding },
  none: { paddingVertical: 12 },
  choose: { alignSelf: 'flex-start' },
});
