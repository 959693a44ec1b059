import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { found, reading, reasonOf } from '@/core/answer';
import { latest } from '@/core/flow/latest';
import { NavigateHelper } from '@/core/navigation/navigate';
import { Placeholder } from '@/kit/lists/Placeholder';
import { theme } from '@/kit/theme';
import { type AddressRow, StoreAddressService, toAreaAddress } from '@/services/places/address';
import { PersonCard, usePeople } from './PersonCard';
import type { TabProps } from './pages';

/** Where the customer takes its goods in. */
export function AddressesTab({ storeId, stamp }: TabProps) {
  const [rows, setRows] = useState<(AddressRow & { Logo?: string })[]>();
  const [refusal, setRefusal] = useState('');
  const [only] = useState(latest);

  const load = () =>
    StoreAddressService.loadUserAddressList(
      { fkId: storeId },
      only((ok: boolean, answer: AddressRow[] | string) => {
        if (ok) setRows(answer as AddressRow[]);
        setRefusal(ok ? '' : reasonOf(String(answer)) || '加载失败');
      }),
    );
  // biome-ignore lint/correctness/useExhaustiveDependencies: the stamp says when
  useEffect(() => {
    load();
    return only.cancel;
  }, [stamp]);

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
    load,
  });

  const edit = (row: AddressRow) =>
    NavigateHelper.navigate('AddressAdd', {
      fkId: storeId,
      fkFlag: 1,
      address: toAreaAddress(row),
      enableDelete: false,
      refresh: load,
    });

  if (!rows && refusal) return <Placeholder state="failed" text={refusal} again={load} />;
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
