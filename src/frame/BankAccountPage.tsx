import { AreaMultiSelector } from '@/components/places/AreaMultiSelector';
import { type Done, reading } from '@/core/answer';
import { user } from '@/core/context/account';
import { telling } from '@/core/feedback';
import { lookFirst } from '@/core/flow/lookFirst';
import { SwitchBar } from '@/kit/bars/SwitchBar';
import { Card } from '@/kit/Card';
import { EditorFrame } from '@/kit/EditorFrame';
import { ChoiceRow } from '@/kit/fields/ChoiceRow';
import { InputRow, TextRow } from '@/kit/fields/InputRow';
import { ListRow } from '@/kit/lists/ListRow';
import { managerToken } from '@/services/identity';
import { type FormField, forms } from '@/services/orders/forms';
import { type Bank, BankAccountService, type CashAccount } from '@/services/payment/bankAccounts';
import { BasePage, type FrameState } from './BasePage';

const field = (value: string | number, validate: string, error: string) => ({ value, validate, error }) as FormField;

/** In the order in which they are checked. */
const EMPTY = {
  AccountType: field('1', 'isnull', '请选择帐户类型'),
  Name: field('', 'isnull|name', '请输入正确的姓名，仅支持中文、英文、空格'),
  Account: field('', 'isnull|bankaccount', '请输入正确的帐号'),
  AccountProperty: field('', 'isnull', '请选择账户属性'),
  Currency: field('', 'isnull', '请选择货币类型'),
  BankName: field('', 'isnull', '请选择银行'),
  BankCode: field('', 'isnull', '请选择银行'),
  BankType: field('', 'isnull', '请选择帐号类型'),
  Province: field('', 'isnull', '请选择开户银行所属省'),
  City: field('', 'isnull', '请选择开户银行所属市'),
  Subbranch: field('', '', '请输入正确的支行名称'),
  Status: field(1, '', ''),
  IsDefault: field(0, '', ''),
};

type FieldName = keyof typeof EMPTY;

type Choice = [text: string, value: string];
const NONE: Choice = ['请选择', ''];
const PROPERTIES: Choice[] = [NONE, ['私人', '0'], ['公司', '1']];
const CURRENCIES: Choice[] = [NONE, ['人民币', 'CNY'], ['港元', 'HKD'], ['美元', 'USD']];
const TYPES: Choice[] = [NONE, ['银行卡', '00'], ['存折', '01'], ['信用卡', '02']];

interface State extends FrameState {
  forms: typeof EMPTY;
  banks: Bank[];
}

/** Adds a bank account, to which refunds or commissions can go, and hands it to the page that opened this one. */
export default class BankAccountPage extends BasePage<State> {
  private params = this.getNavigationParams<'AddBankAccount'>();
  private saving = this.writeAction();

  override state: State = { pageTitle: '添加帐号', forms: EMPTY, banks: [] };

  override _componentDidMount() {
    this.getBankAccounts();
  }

  protected override isUnsent() {
    const { Name, Account, Subbranch } = this.state.forms;
    return [Name, Account, Subbranch].some(({ value }) => value !== '');
  }

  private getBankAccounts = () =>
    BankAccountService.getBankAccounts(telling(this.latest('banks', (ok, banks) => ok && this.setState({ banks }))));

  private set = (values: Partial<Record<FieldName, string | number>>) =>
    this.setState(({ forms }) => {
      const next = { ...forms };
      for (const name of Object.keys(values) as FieldName[]) next[name] = { ...next[name], value: values[name] };
      return { forms: next };
    });

  /** For the page that opened this one. It gets what was saved, also if the form was changed since. */
  private handOver = (account: CashAccount) => {
    this.params.onCallBackEvent?.('set', account);
    return account;
  };

  /** Recognised by its number, which is not stored on the phone. */
  private added = lookFirst<object, CashAccount>({
    name: 'bank account',
    find: (_, done) => {
      const { Account: number } = forms.getValues(this.state.forms);
      const whose = { token: managerToken(), fkId: user.fkId, fkFlag: user.fkFlag };
      BankAccountService.getAccountList(
        whose,
        reading((accounts) => {
          const found = accounts.find(({ Account }) => Account === number);
          return found ? this.handOver(found) : null;
        }, done),
      );
    },
  });

  onSubmit = () => {
    const { forms } = this.state;
    const add = (done: Done<CashAccount>) => BankAccountService.addAccount(forms, reading(this.handOver, done));
    const send = (done: Done<CashAccount>) => this.added.write({}, add, done, JSON.stringify(forms));
    // The page that opened this one must show the account when the user is back.
    this.commit(this.saving, send, { success: () => (this.isOnTop() ? '' : '添加成功'), failure: '' });
  };

  private choice(title: string, name: FieldName, choices: Choice[], pickerTitle: string) {
    const at = choices.findIndex(([, value]) => value === this.state.forms[name].value);
    return (
      <ChoiceRow
        required
        title={title}
        pickerTitle={pickerTitle}
        items={choices.map(([text]) => text)}
        index={at || -1}
        onSelected={(index) => this.set({ [name]: choices[index][1] })}
      />
    );
  }

  private renderBank() {
    const { forms, banks } = this.state;
    const names = ['请选择', ...banks.map(({ BankName }) => BankName)];
    const at = banks.findIndex(({ Code }) => Code === forms.BankCode.value);
    if (!banks.length) {
      return <ListRow required title="银行名称" placeholder="请选择" onPress={this.getBankAccounts} />;
    }
    return (
      <ChoiceRow
        required
        title="银行名称"
        pickerTitle="银行名称选择"
        items={names}
        index={at < 0 ? -1 : at + 1}
        onSelected={(index) => {
          const { Code = '', BankName = '' } = banks[index - 1] ?? {};
          this.set({ BankCode: Code, BankName });
        }}
      />
    );
  }

  private renderSwitch(title: string, name: 'Status' | 'IsDefault', isLast?: boolean) {
    return (
      <ListRow required title={title} bottomSeparator={isLast ? 'none' : 'indent'}>
        <SwitchBar
          aria-label={title}
          value={this.state.forms[name].value === 1}
          onValueChange={(on) => this.set({ [name]: on ? 1 : 0 })}
        />
      </ListRow>
    );
  }

  override _render() {
    const { forms } = this.state;
    return (
      <EditorFrame title="保存账户" running="正在保存…" saving={this.saving} save={this.onSubmit}>
        <Card>
          <InputRow
            required
            title="姓名"
            placeholder="请输入姓名"
            value={String(forms.Name.value)}
            onChangeText={(Name) => this.set({ Name })}
          />
          <InputRow
            required
            title="账号"
            placeholder="请输入账号"
            keyboardType="number-pad"
            value={String(forms.Account.value)}
            onChangeText={(Account) => this.set({ Account })}
          />
          {this.choice('账户属性', 'AccountProperty', PROPERTIES, '账户属性选择')}
          {this.choice('货币类型', 'Currency', CURRENCIES, '货币类型选择')}
          {this.renderBank()}
          {this.choice('账号类型', 'BankType', TYPES, '账号类型选择')}
          <AreaMultiSelector
            required
            title="开户行地址"
            onCallBack={({ name, value }) => {
              if (name === 'province') this.set({ Province: value });
              else if (name === 'city') this.set({ City: value });
            }}
          />
          <TextRow
            title="支行名称"
            placeholder="请输入支行名称"
            value={String(forms.Subbranch.value)}
            onChangeText={(Subbranch) => this.set({ Subbranch })}
          />
          {this.renderSwitch('状态', 'Status')}
          {this.renderSwitch('是否默认', 'IsDefault', true)}
        </Card>
      </EditorFrame>
    );
  }
}
