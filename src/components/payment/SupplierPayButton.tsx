import { useEffect, useRef, useState } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { writeAction } from '@/core/flow/write';
import { Button } from '@/kit/Button';
import { pageStyles } from '@/kit/pageStyles';
import { collect } from '@/services/payment/collecting';

export interface SupplierPayButtonProps {
  title?: string;
  /** Ids of orders, joined by ",". */
  orderIds?: string;
  payTypeId?: number;
  mergePayType?: number;
  styleCss?: StyleProp<ViewStyle>;
  /** The owner's reload, for the cashier to call. */
  refreshCallback?: (reload: boolean) => void;
}

/** Collects what customers owe for orders: puts them together and opens the cashier. */
export function SupplierPayButton(props: SupplierPayButtonProps) {
  const { title, orderIds = '0', payTypeId = 1, mergePayType = 3, styleCss, refreshCallback } = props;
  const [isBusy, setBusy] = useState(false);
  const [action] = useState(() => writeAction(setBusy));

  const isHere = useRef(true);
  useEffect(() => {
    isHere.current = true;
    return () => {
      isHere.current = false;
    };
  }, []);

  const pay = () =>
    action.run((end) => {
      // Who has left the page meanwhile is not called back.
      const of = { orderIds, payTypeId, mergePayType, refresh: refreshCallback, isWanted: () => isHere.current };
      collect(of, () => end(false));
    });

  return (
    <Button
      type="primary"
      title={isBusy ? '正在跳转..' : title || '收款'}
      onPress={pay}
      style={styleCss ?? pageStyles.footerBtn}
    />
  );
}
