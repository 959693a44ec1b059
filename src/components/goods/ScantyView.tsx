import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { VerifyCode } from '@/components/account/VerifyCode';
import type { Done } from '@/core/answer';
import { sendOnce, writeAction } from '@/core/flow/write';
import { isMobile } from '@/core/utils/validation';
import { Input } from '@/kit/fields/Input';
import { Label, Run } from '@/kit/Label';
import { Overlay } from '@/kit/overlays/Overlay';
import { Sheet } from '@/kit/overlays/Sheet';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import type { ItemModel } from '@/models/goods/itemModel';
import { AuthorizeService } from '@/services/account/authorize';
import { ProductService } from '@/services/goods/product';
import { Goods } from './Goods';

interface ScantyViewProps {
  model: Partial<ItemModel> & { brandId?: number };
  buyerId?: number;
  /** Stands in the field at first; else the login's name where that is a mobile number. */
  buyerMobile?: string;
}

function firstMobile(given = ''): string {
  const { fkFlag, userName } = AuthorizeService.getEntity();
  return given || (fkFlag === 1 && isMobile(userName) ? userName : '');
}

/** Asks to be told when a goods is in stock again. */
function ScantyView({ model, buyerId = 0, buyerMobile }: ScantyViewProps) {
  const [first] = useState(() => firstMobile(buyerMobile));
  const [mobile, setMobile] = useState(first);
  const [imageCode, setImageCode] = useState('');
  const [codeToken, setCodeToken] = useState('');
  const [saving] = useState(() => writeAction());

  const save = (close: () => void) => {
    if (!isMobile(mobile)) return Toast.message('请输入正确的手机号码！');
    if (!imageCode) return Toast.message('请输入图片验证码！');
    const { fkFlag = 0, fkId = 0, goodsId = 0, productId = 0, productName = '', brandId } = model;
    const goods = { fkFlag, fkId, goodsId, productId, productName, brandId };
    const registration = { ...goods, toFKId: buyerId, mobile, imageCode, codeToken };
    sendOnce(saving, (done: Done<string>) => ProductService.addScanty(registration, done), {
      success: (said) => said,
      over: (ok, _) => ok && close(),
    });
  };

  return (
    <Sheet
      title="缺货登记"
      isUnsent={() => mobile !== first}
      buttons={[{ text: '取消' }, { text: '确定', main: true, press: save }]}
      render={() => (
        <>
          <Goods {...model} type="scanty" show />
          <Label
            type="gray"
            size="xs"
            style={styles.note}
            text="请在下面输入您的手机号码，当我们有现货供应时，我们将发送手机短信通知您！"
          />
          <View style={pageStyles.formItem}>
            <Label type="gray" style={pageStyles.formName}>
              <Run type="danger">*</Run>手机号码：
            </Label>
            <Input
              size="sm"
              value={mobile}
              onChangeText={setMobile}
              inputMode="tel"
              maxLength={12}
              placeholder="请输入可联系的手机号"
              style={pageStyles.flex1}
            />
          </View>
          <VerifyCode loadCompleted={(code) => setCodeToken(code.codeToken)} onInputChanged={setImageCode} />
        </>
      )}
    />
  );
}

export const openScanty = (props: ScantyViewProps): void => void Overlay.show(<ScantyView {...props} />);

const styles = StyleSheet.create({ note: { padding: theme.cardPadding } });
