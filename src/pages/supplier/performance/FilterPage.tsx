import type { ReactNode } from 'react';
import { ScrollView, View } from 'react-native';
import { chooseCustomer } from '@/components/customers/customerList';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import type { DaySpan } from '@/kit/fields/DayRows';
import { ListRow } from '@/kit/lists/ListRow';
import { pageStyles } from '@/kit/pageStyles';

/** What both lists can be narrowed by. */
export interface Narrowed extends DaySpan {
  customerId: number;
  customerName: string;
}

export const NOT_NARROWED: Narrowed = { customerId: 0, customerName: '', beginTime: '', endTime: '' };
export const NO_COMMISSION_FILTER = { ...NOT_NARROWED, royaltyType: -1 };

interface FilterPageProps {
  onReset: () => void;
  onConfirm: () => void;
  children: ReactNode;
}

export const FilterPage = ({ onReset, onConfirm, children }: FilterPageProps) => (
  <View style={pageStyles.flex1}>
    <ScrollView style={pageStyles.flex1} contentContainerStyle={pageStyles.cards}>
      {children}
    </ScrollView>
    <FootBar>
      <Button size="lg" title="重置" onPress={onReset} />
      <Button size="lg" type="primary" title="筛选" onPress={onConfirm} />
    </FootBar>
  </View>
);

interface RowProps {
  title: string;
  filter: Narrowed;
  set: (part: Partial<Narrowed>) => void;
}

export const CustomerRow = ({ title, filter, set }: RowProps) => (
  <ListRow
    title={title}
    detail={filter.customerName}
    placeholder="请选择"
    onPress={() => chooseCustomer(({ Id, ShopName }) => set({ customerId: Id, customerName: ShopName }))}
  />
);
