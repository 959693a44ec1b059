import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Html } from '@/components/site/Html';
import type { SelectImage } from '@/core/utils/fileUtils';
import { Label, Run } from '@/kit/Label';
import { openSheet, type SheetOptions } from '@/kit/overlays/Sheet';
import { pageStyles } from '@/kit/pageStyles';
import { UploadImager } from '@/kit/pictures/UploadImager';
import { amountText } from '@/models/goods/prices';
import { CashPayForm } from './CashPayForm';

/** Called when the sheet's button is pressed. `end(true)` closes the sheet. */
type Pay<T extends unknown[] = []> = (...args: [...T, end: (ok: boolean) => void]) => void;

/** So many milliseconds after a sheet has opened, nobody can have read yet what it asks. */
const UNREAD = 600;

function openPaying(sheet: Omit<SheetOptions, 'buttons'>, pay: Pay) {
  const opened = Date.now();
  const press = (close: () => void) => {
    // It comes up over the cashier's button, and "确定" stands where that was: the press was meant for that one.
    if (Math.abs(Date.now() - opened) > UNREAD) pay((ok) => ok && close());
  };
  return openSheet({ ...sheet, buttons: [{ text: '取消' }, { text: '确定', main: true, press }] });
}

const ReceivedQuestion = () => <Label text={'您确定已收到款项吗？\n若确定，请继续，支付状态将改变为已付款。'} />;

/** Asks the person who collects whether he has the money. */
export const openReceived = (title: string, pay: Pay) =>
  openPaying(
    {
      title,
      render: () => (
        <View style={styles.body}>
          <ReceivedQuestion />
        </View>
      ),
    },
    pay,
  );

/** Takes cash; `pay` gets the amount, or nothing. */
export function openCash(due: number, pay: Pay<[cash: number | null]>) {
  let cash: number | null = null;
  const onInputChanged = (typed: number | null) => {
    cash = typed;
  };
  const render = () => <CashPayForm tradeAmount={due} onInputChanged={onInputChanged} />;
  return openPaying({ title: '现金收款', render }, (end) => pay(cash, end));
}

interface ReceiptProps {
  /** What was chosen before the sheet was closed. */
  receiptPictures: readonly SelectImage[];
  keep: (receiptPictures: SelectImage[]) => void;
}

function Receipt({ receiptPictures, keep }: ReceiptProps) {
  const [images, setImages] = useState(receiptPictures);
  const change = (chosen: SelectImage[]) => {
    setImages(chosen);
    keep(chosen);
  };
  return (
    <View>
      <Label text="汇款凭证" />
      <UploadImager
        maxCount={1}
        buttonText="添加图片"
        idKey="credentials"
        selectImages={images}
        onChooseImageCompleted={change}
      />
    </View>
  );
}

interface Remittance extends ReceiptProps, Pick<SheetOptions, 'closing'> {
  /** True: the user pays. False: the user is staff and collects. */
  isPayable: boolean;
  due: number;
  /** Where the money goes to, as HTML. */
  text: string;
}

/** A bank transfer is made outside the app. The sheet shows the account, and payer or staff can add the receipt. */
export function openRemittance({ isPayable, due, text, closing, ...receipt }: Remittance, pay: Pay) {
  const voucher = <Receipt {...receipt} />;
  if (!isPayable) {
    const render = () => (
      <View style={styles.body}>
        <ReceivedQuestion />
        <Label type="danger" size="sm" text="转账汇款：由买家线下打款给卖家，请自行核对后，再进行此操作。" />
        {voucher}
      </View>
    );
    return openPaying({ title: '转账汇款确认', render, closing }, pay);
  }
  const render = () => (
    <ScrollView style={pageStyles.flex1} contentContainerStyle={styles.body}>
      <Label>
        应付金额：
        <Run type="danger" bold number>
          {amountText(due)}
        </Run>
      </Label>
      <ScrollView nestedScrollEnabled style={styles.account}>
        <Html source={text} />
      </ScrollView>
      {voucher}
    </ScrollView>
  );
  return openPaying({ title: '转账汇款', height: '75%', render, closing }, pay);
}

const styles = StyleSheet.create({ body: { gap: 14, padding: 16 }, account: { flexGrow: 0, maxHeight: 300 } });
