import { StyleSheet, View } from 'react-native';
import { stampDate } from '@/core/utils/dates';
import { Radio } from '@/kit/fields/Radio';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import type { AgingProduct } from '@/services/site/supplier';

/** The depot that ships at promised times. */
export const TIMED_DEPOT = '良品仓';

export const isOffered = ({ IsQy }: AgingProduct): boolean => Number(IsQy) === 1;

interface AgingRowProps {
  times: readonly AgingProduct[];
  time?: AgingProduct;
  choose: (time: AgingProduct) => void;
}

/** The delivery times that a depot promises. */
export function AgingRow({ times, time, choose }: AgingRowProps) {
  const span = [time?.orderStartTime, time?.orderEndTime].map((one) => stampDate(one, 'yyyy-MM-dd hh:mm:ss'));
  return (
    <ListRow required titlePlace="top" title="时效产品">
      <View style={styles.times}>
        <Radio
          dataOption={times.map((row) => ({ ...row, isOff: !isOffered(row) }))}
          options={{ id: 'agingProduct', value: 'agingProductName', disabled: 'isOff' }}
          selectedValue={time?.agingProduct}
          onValueChange={(code) => {
            const found = times.find((row) => row.agingProduct === code);
            if (found) choose(found);
          }}
        />
        <Label type="gray" size="sm" number text={span.filter(Boolean).join(' - ')} />
      </View>
    </ListRow>
  );
}

const styles = StyleSheet.create({ times: { gap: 8, paddingVertical: 8 } });
