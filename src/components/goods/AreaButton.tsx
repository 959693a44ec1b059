import { StyleSheet } from 'react-native';
import { Delivery } from '@/components/orders/Delivery';
import type { Data } from '@/core/answer';
import { user } from '@/core/context/account';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { openSheet } from '@/kit/overlays/Sheet';
import { Toast } from '@/kit/overlays/Toast';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import type { AreaAddress } from '@/services/places/address';
import { AreaService } from '@/services/places/area';

interface AreaButtonProps {
  /** Whose addresses there are to choose from. */
  buyerId: number;
  /** The account's delivery area is another one. */
  onChanged?: () => void;
}

/** Asks where the goods are to be delivered; the account's delivery area is then another one. */
export function openDelivery({ buyerId, onChanged }: AreaButtonProps): void {
  const setArea = (names: string[], detail: string, address?: AreaAddress) =>
    AreaService.getAreaIdByAddress(names.join('-'), (areaId, fault) => {
      // The former one stays.
      if (fault !== undefined) return Toast.message(fault);
      user.setArea(areaId, names[2], detail, (address as unknown as Data) ?? null, address ? [] : names);
      onChanged?.();
    });

  openSheet({
    title: '配送至',
    height: '50%',
    render: (close) => (
      <Delivery
        fkId={buyerId}
        defaultAddressId={Number(user.area.selectAddress?.id) || 0}
        chooseAddressBack={(address) => {
          close();
          setArea([address.province, address.city, address.area], address.detail, address);
        }}
        chooseAreaBack={(region) => {
          close();
          setArea(region, region.join(''));
        }}
      />
    ),
  });
}

/** Where the goods are to be delivered, on which their stock depends. */
export function AreaButton(props: AreaButtonProps) {
  const name = user.area.areaName || '请选择';
  return (
    <Touch aria-label={`配送至${name}`} reach={4} style={styles.button} onPress={() => openDelivery(props)}>
      <Icon icon="location" size={18} color={theme.primaryColor} />
      <Label type="gray" size="xs" style={styles.name} text={name} />
    </Touch>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({ button: { flexDirection: 'row', alignItems: 'center', height: 36 }, name: { maxWidth: 60 } }),
);
