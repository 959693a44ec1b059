import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { PictureRow } from '@/components/site/PictureRow';
import { stampDate } from '@/core/utils/dates';
import { pictureUrls } from '@/core/utils/images';
import { Button } from '@/kit/Button';
import { Card } from '@/kit/Card';
import { Label } from '@/kit/Label';
import { lineAbove } from '@/kit/theme';
import type { FollowRecord } from '@/services/customers/relations';
import { SupplierStoreService } from '@/services/customers/supplierStore';
import { openFollowSheet } from './followSheet';
import { PageRows, type TabProps, useNumberedPages } from './pages';

interface Day {
  day: string;
  records: FollowRecord[];
}

/** The records by day, in the order in which the days come. */
function byDay(records: readonly FollowRecord[]): Day[] {
  const days = new Map<string, FollowRecord[]>();
  for (const record of records) {
    const day = stampDate(record.addtime, 'yyyy-MM-dd');
    days.set(day, [...(days.get(day) ?? []), record]);
  }
  return [...days].map(([day, all]) => ({ day, records: all }));
}

function lineOf({ addtime, ClerkName = '', Typename, ContactName = '', Content = '' }: FollowRecord): string {
  const type = Typename === '1' ? '【拜访】' : Typename ? `【${Typename}】` : '';
  // Alone, "mm" would be the month.
  const time = stampDate(addtime, 'yyyy-MM-dd HH:mm').slice(11);
  return `${time} ${ClerkName}${type}${ContactName} ${Content}`;
}

/** What was said and done with the customer; `added`: there is more of it. */
export function FollowTab({ storeId, storeName, stamp, added }: TabProps & { storeName: string; added: () => void }) {
  const pages = useNumberedPages<Day>((paging, done) =>
    SupplierStoreService.getStoreFollowRecord({ storeId, ...paging }, (ok, answer) =>
      ok ? done(true, { rows: byDay(answer.rows), total: answer.total }) : done(false, answer),
    ),
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: the stamp says when
  useEffect(() => pages.load(), [stamp]);
  const renew = () => {
    pages.load();
    added();
  };
  return (
    <>
      <Button
        type="secondary"
        title="＋添加跟进记录"
        onPress={() => openFollowSheet({ storeId, storeName, added: renew })}
      />
      <PageRows
        pages={pages}
        emptyText="暂无跟进记录"
        renderRow={({ day, records }) => (
          <Card key={day} inside>
            <Label size="sm" bold number text={day} />
            {records.map((record, at) => (
              <View key={at} style={styles.record}>
                <Label number text={lineOf(record)} />
                <PictureRow pictures={pictureUrls(record.Picture)} />
              </View>
            ))}
          </Card>
        )}
      />
    </>
  );
}

const styles = StyleSheet.create({ record: { ...lineAbove, gap: 8, marginTop: 10, paddingTop: 10 } });
