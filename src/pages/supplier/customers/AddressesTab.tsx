import { StyleSheet, View } from 'react-native';
import { useAsked } from '@/components/figures/Block';
import { found, reading } from '@/core/answer';
import { NavigateHelper } from '@/core/navigation/navigate';
import { Placeholder } from '@/kit/lists/Placeholder';
import { theme } from '@/kit/theme';
import { type AddressRow, StoreAddressService, toAreaAddress } from '@/services/places/address';
import { PersonCard, usePeople } from './PersonCard';
import type { TabProps } from './pages';

/** Where the customer takes its goods in. */
export function AddressesTab({ storeId, stamp }: TabProps) {
  const {
    content: rows,
    fault,
    load,
    renew,
  } = useAsked<(AddressRow & { Logo?: string })[]>(
    (done) => StoreAddressService.loadUserAddressList({ fkId: storeId }, done),
    undefined,
    stamp,
  );

  const actions = usePeople<AddressRow>({
    what: '收货地址',
    read: (id, done) =>
      StoreAddressService.loadUserAddressList(
        { fkId: storeId },
        reading((all) => all.find(({ Id }) => Id === id), found('该收货地址已被删除', done)),
      ),
    setDefault: (row, isDefault, done) =>
      StoreAddressService.modifyAddress({ ...toAreaAddress(row), fkId: storeId, isDefault }, done),
    remove: ({ Id }, done) => StoreAddressService.deleteAddress(Id, done),
    load: renew,
  });

  const edit = (row: AddressRow) =>
    NavigateHelper.navigate('AddressAdd', {
      fkId: storeId,
      fkFlag: 1,
      address: toAreaAddress(row),
      enableDelete: false,
      refresh: renew,
    });

  if (fault) return <Placeholder state="failed" text={fault} again={load} />;
  if (!rows) return <Placeholder state="loading" shape="cards" />;
  if (!rows.length) return <Placeholder text="暂无收货地址" />;
  return (
    <View style={styles.rows}>
      {rows.map((row) => (
        <PersonCard
          key={row.Id}
          picture={row.Logo}
          name={`${row.Name ?? ''}（${row.Mobile ?? ''}）`}
          lines={[
            `所在地区：${[row.Province, row.City, row.Area].filter(Boolean).join('')}`,
            `详细地址：${row.Address ?? ''}`,
          ]}
          row={row}
          actions={actions}
          onEdit={() => edit(row)}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({ rows: { gap: theme.cardGap } });
