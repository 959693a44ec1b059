import { View } from 'react-native';
import { PackageSale, type PackageSaleProps } from '@/components/cart/PackageSale';
import { NavigateHelper } from '@/core/navigation/navigate';
import { Touch } from '@/kit/Touch';
import { lineAbove } from '@/kit/theme';
import { Slides } from './Slides';
import { WidgetBox } from './WidgetBox';
import { classNumber, type Link, type WidgetProps } from './widget';

const openAll = () => NavigateHelper.navigate('PackageSaleList');

/** Goods that are sold together. */
export function PackedSaleTemp({ widget, width }: WidgetProps) {
  const { Datas: packages = [], Style, WidgetHeight = 0 } = widget;
  const card = (row: Link, at = 0) => (
    <Touch
      key={at}
      style={at > 0 && lineAbove}
      onPress={() => NavigateHelper.navigate('PackageSaleDetail', { packageList: [row] })}
    >
      <PackageSale {...(row as PackageSaleProps)} priceDigits={2} />
    </Touch>
  );
  return (
    <WidgetBox hasHead={widget.IsShowTitle === 1} title={widget.WidgetTitle} onMore={openAll}>
      {classNumber(Style, 'mode-') === 1 ? (
        <Slides dotsBelow slides={packages} width={width} height={WidgetHeight} renderItem={({ item }) => card(item)} />
      ) : (
        <View>{packages.map(card)}</View>
      )}
    </WidgetBox>
  );
}
