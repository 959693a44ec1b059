import { StyleSheet, View } from 'react-native';
import { Price } from '@/components/goods/Price';
import { Button } from '@/kit/Button';
import { Card } from '@/kit/Card';
import { ChoiceRow } from '@/kit/fields/ChoiceRow';
import type { AskedItems } from '@/kit/fields/pickers';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { pageStyles } from '@/kit/pageStyles';
import { sheetOnUse, theme } from '@/kit/theme';
import type { RefundWay } from '@/models/returns/retreat';
import { accountText, type CashAccount } from '@/services/payment/bankAccounts';

interface RefundCardProps {
  amount: number;
  ways: readonly RefundWay[];
  way?: RefundWay;
  chooseWay: (way: RefundWay) => void;
  /** The bank accounts to which the money can go. */
  accounts?: readonly CashAccount[];
  /** Where they come from; nothing as long as nobody knows whose they are. */
  asked?: AskedItems;
  bank?: CashAccount;
  chooseBank: (account: CashAccount) => void;
  addBank?: () => void;
}

/** What goes back for the goods, and on which way. */
export function RefundCard(props: RefundCardProps) {
  const { amount, ways, way, chooseWay, accounts = [], asked, bank, chooseBank, addBank } = props;
  return (
    <Card>
      <ListRow title="商品金额" detail={<Price price={amount} tone="default" />} />
      <ListRow title="退款金额" detail={<Price price={amount} />} />
      <Label type="gray" size="xs" style={styles.note} text="如果有使用积分，系统将自动退还相应积分" />
      {amount > 0 ? (
        <ChoiceRow
          required
          title="退款渠道"
          pickerTitle="退款路径选择"
          items={ways}
          index={way ? ways.indexOf(way) : -1}
          onSelected={(at) => chooseWay(ways[at])}
        />
      ) : null}
      {amount > 0 && way === '退款至银行卡' ? (
        <>
          <View style={styles.bank}>
            <ChoiceRow
              required
              title="银行账号"
              pickerTitle="选择银行账号"
              placeholder="请选择银行帐号"
              style={pageStyles.flex1}
              asked={asked}
              add={addBank}
              items={accounts.map(accountText)}
              index={bank ? accounts.indexOf(bank) : -1}
              onSelected={(at) => chooseBank(accounts[at])}
            />
            {addBank ? <Button size="sm" title="＋" aria-label="添加帐号" onPress={addBank} /> : null}
          </View>
          {bank ? (
            <>
              <ListRow title="银行名称" detail={bank.BankName} />
              <ListRow title="开户人名称" detail={bank.Name} />
              <ListRow title="开户银行账号" detail={bank.Account} bottomSeparator="none" />
            </>
          ) : null}
        </>
      ) : null}
    </Card>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    note: { paddingHorizontal: theme.cardPadding, paddingVertical: 8 },
    bank: { flexDirection: 'row', alignItems: 'center', paddingRight: theme.cardPadding },
  }),
);
