import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { GlobalContext } from '@/core/GlobalContext';
import { type Flag, isOff, isOn } from '@/core/utils/read';
import { deUnicode } from '@/core/utils/text';
import { Label } from '@/kit/Label';
import { sheetOnUse } from '@/kit/theme';
import { amountText } from '@/models/goods/prices';
import { ProductCard, type ProductProps } from './ProductCard';
import { isInStock } from './rules';

export interface NormalProps extends ProductProps {
  type?: 'normal';
  showImage?: Flag;
  showImgBig?: Flag;
  isShowPrice?: Flag;
  isShowPackageSpec?: Flag;
  showRetailPrice?: Flag;
  /** The stock is a link. */
  clickStock?: Flag;
  hasTrash?: Flag;
  onClickStock?: () => void;
  onClickRemove?: () => void;
  children?: ReactNode;
}

/** A product of the store's lists. */
export function Normal(props: NormalProps) {
  const { wholesale, flags } = GlobalContext;
  const has = wholesale.showClassDisplayField;
  const { show = 'line', isSingle, unit, stockText, priceDigits = 2, disableCoupon, productCode } = props;
  const decorated = isOn(props.isDecorate);
  const price = !isOff(props.isShowPrice);
  const isRow = show !== 'view' && show !== 'three';
  // A bare number says more with its name.
  const stock = stockText && /^\d/.test(stockText) ? `库存 ${stockText}` : stockText;

  const facts: string[] = [];
  const retailPrice = props.price ?? 0;
  if (isOn(props.showRetailPrice) && has('Price') && retailPrice > 0) {
    const per = unit ? `${isSingle === 0 ? '起' : ''}/${unit}` : '';
    facts.push(`${wholesale.setFieldDisplayName('建议零售价')}: ${amountText(retailPrice, priceDigits)}${per}`);
  }
  if (isRow && has('ProductCode') && productCode) {
    facts.push(`${wholesale.setFieldDisplayName('商品编号')}: ${productCode}`);
  }
  for (const { Id, Name, Value } of (isRow && props.extAttrs) || []) {
    if (Value && has(`ExtAttr${Id}`)) facts.push(`${deUnicode(String(Name ?? ''))}：${deUnicode(String(Value))}`);
  }

  return (
    <ProductCard
      item={props}
      shown={{
        picture: !isOff(props.showImage),
        bigPicture: isOn(props.showImgBig),
        soldOut: !isInStock(props),
        noCoupon: disableCoupon === 1,
        ladders: has('PromotLadder'),
        limit: has('BuyLimit'),
        packageSpec: has('PackageSpec') && !isOff(props.isShowPackageSpec),
        barCode: has('BarCode'),
        price,
        asksLogin: !flags.isLogin && wholesale.coreConfig.NoLoginShowPrice === 1,
        stock:
          !price || decorated || !stock ? null : isOn(props.clickStock) ? (
            <Label type="link" size="sm" role="link" onPress={props.onClickStock} style={styles.link} text={stock} />
          ) : (
            stock
          ),
        stockOpens: isOn(props.clickStock),
        facts,
        below: props.children,
        onRemove: isOn(props.hasTrash) && !decorated ? props.onClickRemove : undefined,
      }}
    />
  );
}

const styles = sheetOnUse(() => StyleSheet.create({ link: { textDecorationLine: 'underline' } }));
