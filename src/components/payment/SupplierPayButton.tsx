import { useEffect, useRef, useState } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { writeAction } from '@/core/flow/write';
import { NavigateHelper } from '@/core/navigation/navigate';
import { CallOnceInInterval } from '@/core/utils/press';
import { Button } from '@/kit/Button';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { SupplierOrderService } from '@/services/orders/supplierOrder';
import { PaymentService } from '@/services/payment/payment';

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

  const pay = () => {
    if (!orderIds) return void Toast.message('请选择需要收款的单据编号！', 1);
    action.run((end) => {
      const fail = (message: string, seconds: number) => {
        end(false);
        Toast.message(message, seconds);
      };
      SupplierOrderService.mergePayee({ orderIds, payTypeId, mergePayType }, (ok, merged) => {
        if (!ok) return fail(merged, 1);
        PaymentService.getRecordToken(merged.Data, (opened, recordToken) => {
          if (!opened) return fail(recordToken, 2);
          end(false);
          // Who has left the page meanwhile is not called back.
          if (isHere.current) NavigateHelper.navigate('TradePay', { recordToken, refresh: refreshCallback });
        });
      });
    });
  };

  return (
    <Button
      type="primary"
      title={isBusy ? '正在跳转..' : title || '收款'}
      onPress={() => CallOnceInInterval.onPress(pay)}
      style={styleCss ?? pageStyles.footerBtn}
    />
  );
}
