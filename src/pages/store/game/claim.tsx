import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { reading } from '@/core/answer';
import { user } from '@/core/context/account';
import { telling } from '@/core/feedback';
import { lookFirst } from '@/core/flow/lookFirst';
import { sheetWrite } from '@/core/flow/rowActions';
import { InputRow } from '@/kit/fields/InputRow';
import { Label } from '@/kit/Label';
import { openSheet } from '@/kit/overlays/Sheet';
import { Toast } from '@/kit/overlays/Toast';
import { theme } from '@/kit/theme';
import { useRedraw } from '@/kit/useRedraw';
import { type AwardContact, PrizeGameService } from '@/services/marketing/prizeGame';
import type { FormField } from '@/services/orders/forms';
import { StoreAddressService } from '@/services/places/address';

/** Who gets a prize, and where; kept by the page for the next claim. */
export type ClaimForm = Record<keyof AwardContact, FormField & { value: string }>;

const field = (validate: string, error: string) => ({ value: '', validate, error });

export const claimForm = (): ClaimForm => ({
  ContactMan: field('isnull', '请输入您的昵称'),
  ContactTel: field('isnull|mobile', '请输入正确的手机号'),
  ContactAddress: field('isnull', '请输入你的联系地址'),
});

/** The records' own rules, which also look at how name and address are written. */
export const recordClaimForm = (): ClaimForm => ({
  ContactMan: field('isnull|name', '请输入您的姓名'),
  ContactTel: field('isnull|mobile', '请输入正确的手机号'),
  ContactAddress: field('isnull|address', '请输入你的联系地址'),
});

/** Fills in whom the last prize went to, else the store's address. What has been typed stays, and so does what was emptied. */
function prefill(form: ClaimForm, changed: () => void): void {
  const empty = rows.map(({ name }) => name).filter((name) => !form[name].value);
  if (!empty.length) return;
  const take = (contact: AwardContact) => {
    for (const name of empty) form[name].value ||= contact[name] ?? '';
    changed();
  };
  PrizeGameService.getLastInfo((ok, last) => {
    if (!ok) return;
    if (last?.ContactMan && last.ContactTel) return take(last);
    StoreAddressService.getBuyerAddress(user.fkId, (found, to) => {
      if (!found || !to) return;
      const { Name, Mobile, Province = '', City = '', Area = '', Address = '' } = to;
      take({ ContactMan: Name, ContactTel: Mobile, ContactAddress: Province + City + Area + Address });
    });
  });
}

const rows = [
  { name: 'ContactMan', title: '姓名' },
  { name: 'ContactTel', title: '联系电话', inputMode: 'tel' },
  { name: 'ContactAddress', title: '联系地址' },
] as const;

function Fields({ form }: { form: ClaimForm }) {
  const redraw = useRedraw();
  useEffect(() => prefill(form, redraw), [form, redraw]);
  return (
    <View>
      <Label type="gray" size="sm" style={styles.note} text="请如实填写领奖信息，以便我们发放奖品，感谢您的支持！" />
      {rows.map(({ name, title, ...input }) => (
        <InputRow
          key={name}
          title={title}
          placeholder={title}
          value={form[name].value}
          onChangeText={(text) => {
            form[name].value = text;
            redraw();
          }}
          {...input}
        />
      ))}
    </View>
  );
}

/** Asks where the prize of a draw is to be sent. `renew` reads it again: another device may have been first. */
export function openClaim(form: ClaimForm, resultId: number, renew: (isClaimed: boolean) => void = () => {}): void {
  const sent = lookFirst<object, unknown>({
    name: `award ${resultId}`,
    find: (_, told) =>
      PrizeGameService.loadList(
        1,
        20,
        reading(({ rows }) => rows.some(({ Id, AwardStatus }) => Id === resultId && !!AwardStatus) || null, told),
      ),
  });
  const saving = sheetWrite((ok, answer) => {
    if (ok) Toast.message('提交成功');
    if (ok || answer) renew(ok);
  });
  const send = (close: () => void) =>
    saving.send(
      (done) =>
        sent.write(
          {},
          (told) => PrizeGameService.submitReceivedAward(form, resultId, told),
          telling(done),
          JSON.stringify(form),
        ),
      close,
    );
  openSheet({
    title: '完善您的领奖信息',
    modal: true,
    render: () => <Fields form={form} />,
    buttons: [{ text: '我要领奖', main: true, press: send }],
    closed: saving.closed,
  });
}

const styles = StyleSheet.create({ note: { padding: theme.cardPadding } });
