import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { reporting } from '@/core/feedback';
import { latest } from '@/core/flow/latest';
import { NavigateHelper } from '@/core/navigation/navigate';
import { Placeholder } from '@/kit/lists/Placeholder';
import { ask } from '@/kit/overlays/ask';
import { theme } from '@/kit/theme';
import { AccountAddress, type AddressRow, toAreaAddress } from '@/services/places/address';
import { PersonCard } from './PersonCard';
import type { TabProps } from './pages';

/** Where the customer takes its goods in. */
export function AddressesTab({ storeId, stamp }: TabProps) {
  const [rows, setRows] = useState<(AddressRow & { Logo?: string })[]>();
  const [refusal, setRefusal] = useState('');
  const [only] = useState(latest);
  const [busy] = useState(() => new Set<number>());

  const load = () =>
    AccountAddress.loadUserAddressList(
      { fkId: storeId },
      only((ok: boolean, answer: AddressRow[] | string) => {
        if (ok) setRows(answer as AddressRow[]);
        setRefusal(ok ? '' : String(answer));
      }),
    );
  // biome-ignore lint/correctness/useExhaustiveDependencies: the stamp says when
  useEffect(() => {
    load();
    return only.cancel;
  }, [stamp]);

  const setDefault = (row: AddressRow, isDefault: boolean) => {
    if (busy.has(row.Id)) return;
    busy.add(row.Id);
    setRows((all) => all?.map((one) => (one === row ? { ...one, IsDefault: Number(isDefault) } : one)));
    const told = reporting((ok, _) => {
      busy.delete(row.Id);
      // What was refused goes back; which one is the default now, the server knows.
      if (!ok) setRows((all) => all?.map((one) => (one.Id === row.Id ? row : one)));
      load();
    });
    AccountAddress.modifyAddress({ ...toAreaAddress(row), fkId: storeId, isDefault }, told);
  };

  const remove = ({ Id }: AddressRow) => {
    const press = () => {
      if (busy.has(Id)) return;
      busy.add(Id);
      const told = reporting((ok, _) => {
        busy.delete(Id);
        if (ok) setRows((all) => all?.filter((one) => one.Id !== Id));
        else load();
      });
      AccountAddress.deleteAddress(Id, told);
    };
    const buttons = [{ text: '确定', main: true, press }, { text: '取消' }];
    ask({ title: '删除地址', text: '是否确认删除此收货地址？', buttons });
  };

  const edit = (row: AddressRow) =>
    NavigateHelper.navigate('AddressAdd', {
      ...{ fkId: storeId, fkFlag: 1, address: toAreaAddress(row), enableDelete: false },
      callback: load,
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
          isDefault={Number(row.IsDefault) === 1}
          onEdit={() => edit(row)}
          onDefault={(isDefault) => setDefault(row, isDefault)}
          onDelete={() => remove(row)}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({ rows: { gap: theme.cardGap } });
