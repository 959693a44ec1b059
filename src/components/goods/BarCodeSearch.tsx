import { useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { wholesale } from '@/core/context/wholesale';
import { latest } from '@/core/flow/latest';
import { Button } from '@/kit/Button';
import { Search } from '@/kit/fields/Search';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { typedCode } from '@/models/goods/barCode';
import { findByBarCode } from './findByBarCode';
import { type GoodsViewProps, openGoodsView } from './GoodsView';
import { scanOnce } from './scanOnce';

interface BarCodeSearchProps extends Pick<GoodsViewProps, 'putIn'> {
  buyerId: number;
  placeholder?: string;
  /** Staff fill the buyer's cart. */
  worker?: boolean;
  /** Whoever has gone on to something else has given the code up. */
  isWanted: () => boolean;
}

/** Finds goods by their bar code, scanned or typed, and opens their panel. */
export function BarCodeSearch({
  buyerId,
  worker = false,
  putIn,
  isWanted,
  placeholder = '请输入或扫描条码',
}: BarCodeSearchProps) {
  const [barContent, setBarContent] = useState('');
  const [isLooking, setLooking] = useState(false);
  const [only] = useState(latest);
  const wanted = useRef(isWanted);
  wanted.current = isWanted;
  useEffect(() => only.cancel, [only]);

  const find = (code: string) => {
    const barCode = typedCode(code);
    if (!barCode) return Toast.message('条码不能为空！请输入(或扫码)条码');
    const { PriceDigits: priceDigits, QuantityDigits: quantityDigits } = wholesale.coreConfig;
    setLooking(true);
    findByBarCode(
      barCode,
      buyerId,
      { priceDigits, quantityDigits, isDesc: true },
      only((ok, answer) => {
        setLooking(false);
        if (!ok) return void Toast.message(answer);
        if (!wanted.current()) return;
        openGoodsView({
          type: 'barcode',
          buyerId,
          worker,
          putIn,
          goodsKey: 'barCode',
          barSource: answer,
          goodsModels: answer[0].goods,
          isShowBottom: true,
          isCanBuy: !worker,
          priceDigits,
          quantityDigits,
        });
      }),
    );
  };

  const scan = () =>
    scanOnce((code) => {
      setBarContent(code);
      find(code);
    });

  return (
    <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.page}>
      <Touch onPress={scan} style={styles.scan}>
        <Icon icon="scan_bg" size={130} color={theme.primaryColor} />
        <Label type="gray" size="sm" text="点击扫描商品条码" />
      </Touch>
      <View style={pageStyles.line}>
        <Search
          placeholder={placeholder}
          value={barContent}
          onChangeText={setBarContent}
          onPress={find}
          onBrand
          style={pageStyles.flex1}
        />
        <Button type="primary" title="确定" disabled={isLooking} onPress={() => find(barContent)} />
      </View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  page: { flexGrow: 1, gap: 24, padding: theme.cardPadding, paddingTop: 48 },
  scan: { alignSelf: 'center', alignItems: 'center', gap: 8, padding: 12 },
});
