import type { Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import { Price } from '@/components/goods/Price';
import { Mark } from '@/components/goods/parts';
import { wholesale } from '@/core/context/wholesale';
import { formatDateTime } from '@/core/utils/dates';
import { formatFloat } from '@/core/utils/numbers';
import { deUnicode } from '@/core/utils/text';
import { Label, type LabelRef } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { amountText, ItemDiscount } from '@/models/goods/prices';
import type { DetailData } from './detailData';
import { GroupProgress } from './GroupProgress';
import { Section } from './parts';

/** Facts about a medicine, under the names that they have unless the record brings others. */
const EDITION = [
  ['ModelSpec', '药品规格'],
  ['Manufacturer', '生产厂商'],
  ['ApprovalNumber', '批准文号'],
];

const day = (title: string, date: string) => (date ? [`${title}：${formatDateTime(date, 'yyyy-MM-dd')}`] : []);

/** What stands on the package, a line each. */
function packageFacts({ model, buyLowerLimit }: DetailData): string[] {
  const edition = EDITION.flatMap(([key, name]) => {
    const entry = model.editionInfo[key];
    return entry?.Value ? [`${entry.Name || name}：${entry.Value}`] : [];
  });
  const isHere = model.stock > 0 && model.stock >= buyLowerLimit;
  const dates = [...day('生产日期', model.productionDate), ...day('有效期', model.effectivePeriod)];
  return isHere ? [...edition, ...dates] : edition;
}

/** Product number, limits, sales and whatever else the site has set up, two to a row where there is room. */
function productFacts(data: DetailData): string[] {
  const { model, site, buyLowerLimit: lower, buyUpperLimit: upper } = data;
  const { unit } = model;
  const has = wholesale.showDetailDisplayField;
  const named = wholesale.setFieldDisplayName;
  const facts: string[] = [];
  const add = (name: string, value: unknown, shown = true) => {
    if (shown && value) facts.push(`${name}：${value}`);
  };
  add(named('商品编号'), model.productCode, has('ProductCode'));
  add('商品条码', model.barCode, has('BarCode'));
  const least = lower > 0 ? `最少${lower}${unit},` : '';
  if (has('BuyLimit') && (lower || upper))
    add('起订量', upper > 0 ? `${least}最多${upper}${unit}` : `≥${lower}${unit}`);
  add('包装规格', model.packageSpec, has('PackageSpec'));
  const sells = formatFloat(model.sells, site.QuantityDigits);
  add(named('商品销量'), `${sells}${unit}`, site.ShowProductSells);
  for (const { Id, Name = '', Value = '' } of model.extends)
    add(deUnicode(Name), deUnicode(Value), has(`ExtAttr${Id}`));
  return facts;
}

function NormalPrice({ data }: { data: DetailData }) {
  const { model, digits, goodsPhase } = data;
  // The price of the moment is on its way: another one would only flash up.
  if (goodsPhase === 'loading') return <View style={styles.priceRoom} />;
  const { showMinPrice: min, showMaxPrice: max, tipMinPrice, tipMaxPrice, showUnit: unit } = model;
  const figures = { priceDigits: digits.priceDigits, unit, size: 'hero' as const };
  const money = (value: number) => amountText(value, digits.priceDigits);
  const deduct = (price: number, off: number) => `${money(price)}${off > 0 ? ` 可抵 ${money(off)}` : ''}/${unit}`;
  return (
    <>
      <View style={styles.prices}>
        {min > 0 || model.showMinIntegral > 0 ? (
          <Price
            {...figures}
            price={min}
            grade={model.showMinIntegral}
            isFrom={data.isFrom}
            diPrice={model.isDeduction === 1 ? model.deductPrice : 0}
          />
        ) : null}
        {max > 0 || model.showMaxIntegral > 0 ? (
          <Price {...figures} isMax price={max} grade={model.showMaxIntegral} />
        ) : null}
      </View>
      {tipMinPrice > 0 ? (
        <Label type="gray" size="sm" number>
          积分价：{deduct(min, tipMinPrice)}
          {max > 0 || tipMaxPrice > 0 ? ` ~ ${deduct(max, tipMaxPrice)}` : ''}
        </Label>
      ) : null}
    </>
  );
}

function ActivityPrice({ data }: { data: DetailData }) {
  const { model, digits, pageType } = data;
  const { minPrice, maxPrice, unit } = model;
  const isGroupBuy = pageType === ItemDiscount.GroupBuy;
  const figures = { priceDigits: digits.priceDigits, size: 'xxl' as const };
  const former = { size: 'sm' as const };
  return (
    <>
      <View style={styles.prices}>
        <Label type="gray" size="sm" number text="市场价：" />
        <Price disabled {...former} priceDigits={digits.priceDigits} price={model.salesPrice} unit={unit} />
      </View>
      <View style={styles.prices}>
        <Label type="gray" size="sm" number text={isGroupBuy ? '拼团价：' : '预售价：'} />
        <Price {...figures} price={minPrice} />
        {maxPrice > 0 && maxPrice !== minPrice ? <Price {...figures} isMax price={maxPrice} /> : null}
        {isGroupBuy ? (
          <Label
            type="gray"
            size="sm"
            number
            text={`(${formatFloat(model.groupQuantity, digits.quantityDigits)}${unit}成团)`}
          />
        ) : null}
      </View>
    </>
  );
}

interface InformationProps {
  data: DetailData;
  nameRef: Ref<LabelRef>;
  onCopy: () => void;
}

/** What the product is and what it costs. */
export function Information({ data, nameRef, onCopy }: InformationProps) {
  const { model, pageType, isGroup, site, digits, retailPrice } = data;
  const { unit, earnest } = model;
  const showsRetail = !isGroup && site.ShowRetailPrice && wholesale.showDetailDisplayField('Price') && retailPrice > 0;
  const lines = [
    earnest > 0 ? `定金：${amountText(earnest)}` : '',
    showsRetail
      ? `${wholesale.setFieldDisplayName('建议零售价')}: ${amountText(retailPrice, digits.priceDigits)}/${unit}`
      : '',
    pageType === ItemDiscount.Presale && model.groupSendTime ? `发货时间：${model.groupSendTime}` : '',
    pageType === ItemDiscount.GroupBuy ? `起拼量：≥${data.buyLowerLimit || 1}${unit}` : '',
    pageType === ItemDiscount.Presale && model.buyLimitText ? `起订量：${model.buyLimitText}` : '',
  ].filter(Boolean);
  return (
    <Section>
      <View style={styles.body}>
        <Touch role="none" onLongPress={onCopy} style={styles.nameLine}>
          <Label size="lg" bold ref={nameRef} style={styles.name}>
            {model.displayTags.map((tag) => (
              <Mark key={tag} text={tag} />
            ))}
            {model.productName}
          </Label>
          {pageType === ItemDiscount.None && model.stockText ? (
            <Label type="gray" size="sm" number text={model.stockText.replace(/^(?=\d)/, '库存 ')} />
          ) : null}
        </Touch>
        {model.viceTitle ? <Label type="gray" size="sm" text={model.viceTitle} /> : null}
        {packageFacts(data).map((fact) => (
          <Label type="gray" size="sm" number key={fact} text={fact} />
        ))}
        {pageType === ItemDiscount.None ? <NormalPrice data={data} /> : null}
        {isGroup ? <ActivityPrice data={data} /> : null}
        {lines.map((line) => (
          <Label type="gray" size="sm" number key={line} text={line} />
        ))}
        {isGroup ? null : (
          <View style={styles.facts}>
            {productFacts(data).map((fact) => (
              <Label type="gray" size="sm" number key={fact} style={styles.fact} text={fact} />
            ))}
          </View>
        )}
        {pageType === ItemDiscount.GroupBuy ? <GroupProgress data={data} /> : null}
      </View>
    </Section>
  );
}

const styles = StyleSheet.create({
  body: { gap: 6, padding: theme.cardPadding },
  nameLine: { flexDirection: 'row', alignItems: 'flex-start', gap: 10 },
  name: { flex: 1 },
  priceRoom: { height: 36 },
  prices: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: 4 },
  facts: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 10 },
  fact: { minWidth: '46%' },
});
