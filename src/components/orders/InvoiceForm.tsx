import { Component, createRef } from 'react';
import { View } from 'react-native';
import { text } from '@/core/utils/read';
import { compare } from '@/core/utils/records';
import { type RuleName, ValidationRules } from '@/core/utils/rules';
import { ChoseItem } from '@/kit/fields/ChoseItem';
import { InputRow } from '@/kit/fields/InputRow';
import { ListRow } from '@/kit/lists/ListRow';
import { askToDrop } from '@/kit/overlays/ask';
import { Overlay, type OverlayHandle } from '@/kit/overlays/Overlay';
import { SheetFrame } from '@/kit/overlays/Sheet';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { FeeService, type InvoiceInfo } from '@/services/cart/fee';

interface Choice {
  id: number;
  content: string;
  disabled: boolean;
}

/** Choices and the one taken last. */
interface Choices {
  initId: number;
  initItem: string;
  data: Choice[];
}

/** What the form starts from and hands back, so that it reopens as it was saved. */
export interface InvoiceState {
  pillTypeItems: Choices;
  pillContItems: Choices;
  invoiceInfo: InvoiceInfo;
}

export interface SavedInvoice {
  invoiceType: number;
  nowInvoiceRate: number;
  /** XML for the order. */
  invoice: string;
  invoiceState: InvoiceState;
}

export interface InvoiceOptions {
  /** 1 ordinary, 2 value-added tax. */
  invoiceType: number;
  /** Tax rate in percent; handed back as it is. */
  nowInvoiceRate: number;
  /** What an earlier save handed back, or only the buyer's stored details. */
  invoiceState?: Partial<InvoiceState> | null;
  invoiceCallBack: (saved: SavedInvoice) => void;
}

interface InvoiceFormProps extends InvoiceOptions {
  closeInvoice: () => void;
  /** What the "×" does instead. */
  leave?: () => void;
}

type TextField = Exclude<keyof InvoiceInfo, 'TaxpayerType'>;
/** One of the rules must hold. */
type Check = [field: TextField, name: string, ...rules: [RuleName, ...RuleName[]]];

const choices = (...texts: string[]): Choices => ({
  initId: 1,
  initItem: texts[0],
  data: texts.map((content, at) => ({ id: at + 1, content, disabled: false })),
});

const emptyInfo: InvoiceInfo = {
  TaxpayerType: 0,
  InvPTTitle: '',
  InvoPTCode: '',
  InvoPTContent: '明细',
  InvoZZName: '',
  InvoZZCode: '',
  InvoZZAddress: '',
  InvoZZTel: '',
  InvoZZBank: '',
  InvoZZAccount: '',
  InvoZZPostAddress: '',
};

const titleCheck: Check = ['InvPTTitle', '发票抬头', 'companyName'];
const codeCheck: Check = ['InvoPTCode', '纳税人识别号', 'taxPayerId'];
const taxChecks: Check[] = [
  ['InvoZZName', '单位名称', 'companyName'],
  ['InvoZZCode', '纳税人识别号', 'taxPayerId'],
  ['InvoZZAddress', '注册地址', 'address'],
  ['InvoZZTel', '注册电话', 'tel', 'mobile'],
  ['InvoZZBank', '开户银行', 'companyName'],
  ['InvoZZAccount', '银行账户', 'bankAccount'],
  ['InvoZZPostAddress', '寄送地址', 'address'],
];

/** The invoice that a buyer wants for an order. */
export class InvoiceForm extends Component<InvoiceFormProps, InvoiceState> {
  override state: InvoiceState = {
    pillTypeItems: choices('个人', '单位'),
    pillContItems: choices('明细', '办公用品', '配件', '耗材', '其他'),
    invoiceInfo: emptyInfo,
    ...this.props.invoiceState,
  };
  private first = this.state.invoiceInfo;

  isUnsent = (): boolean => !compare(this.first, this.state.invoiceInfo);

  private change = (part: Partial<InvoiceInfo>) =>
    this.setState(({ invoiceInfo }) => ({ invoiceInfo: { ...invoiceInfo, ...part } }));

  private save(checks: Check[], write: (info: InvoiceInfo) => string) {
    const invoiceInfo = { ...this.state.invoiceInfo };
    for (const [field, name, ...rules] of checks) {
      // Copies leave blanks around a text, and numbers are written in groups.
      const isNumber = rules[0] === 'taxPayerId' || rules[0] === 'bankAccount';
      const typed = text(invoiceInfo[field]);
      const value = isNumber ? typed.replace(/\s/g, '') : typed.trim();
      invoiceInfo[field] = value;
      if (!value) return Toast.message(`请填写${name}`);
      if (rules.some((rule) => ValidationRules[rule].pattern.test(value))) continue;
      return Toast.message(`请填写正确的${name}，${ValidationRules[rules[0]].message}`, 3);
    }
    const { invoiceType, nowInvoiceRate, invoiceCallBack, closeInvoice } = this.props;
    invoiceCallBack({
      invoiceType,
      nowInvoiceRate,
      invoice: write(invoiceInfo),
      invoiceState: { ...this.state, invoiceInfo },
    });
    closeInvoice();
  }

  onSavePTInvo = () => {
    const company = Number(this.state.invoiceInfo.TaxpayerType) === 1;
    this.save(company ? [titleCheck, codeCheck] : [titleCheck], FeeService.savePTInvo);
  };

  onSaveZZInvo = () => this.save(taxChecks, FeeService.saveZZInvo);

  private renderText = (title: string, field: TextField, isLast = false) => (
    <InputRow
      key={field}
      title={title}
      isLast={isLast}
      value={this.state.invoiceInfo[field]}
      onChangeText={(text) => this.change({ [field]: text })}
    />
  );

  private renderChoices = (title: string, { data }: Choices, chosen: string, choose: (choice: Choice) => void) => (
    <ListRow titlePlace="top" title={title}>
      <View style={pageStyles.choices} role="radiogroup">
        {data.map((choice) => (
          <ChoseItem
            key={choice.content}
            text={choice.content}
            checked={choice.content === chosen}
            onPress={() => choose(choice)}
          />
        ))}
      </View>
    </ListRow>
  );

  private renderOrdinary() {
    const { pillTypeItems, pillContItems, invoiceInfo } = this.state;
    const company = Number(invoiceInfo.TaxpayerType) === 1;
    const taken = ({ id, content }: Choice) => ({ initId: id, initItem: content });
    return (
      <>
        {this.renderChoices('类型', pillTypeItems, company ? '单位' : '个人', (choice) => {
          this.setState({ pillTypeItems: { ...pillTypeItems, ...taken(choice) } });
          this.change({ TaxpayerType: choice.content === '单位' ? 1 : 0 });
        })}
        {this.renderText('抬头', 'InvPTTitle')}
        {company ? this.renderText('纳税人识别号', 'InvoPTCode') : null}
        {this.renderChoices('内容', pillContItems, invoiceInfo.InvoPTContent, (choice) => {
          this.setState({ pillContItems: { ...pillContItems, ...taken(choice) } });
          this.change({ InvoPTContent: choice.content });
        })}
      </>
    );
  }

  override render() {
    const { invoiceType, closeInvoice, leave } = this.props;
    const ordinary = invoiceType === 1;
    const name = ordinary ? '普通发票' : '增值税发票';
    const press = ordinary ? this.onSavePTInvo : this.onSaveZZInvo;
    return (
      <SheetFrame
        title={name}
        close={closeInvoice}
        leave={leave}
        buttons={[{ text: '取消' }, { text: `开${name}`, main: true, press }]}
      >
        {ordinary
          ? this.renderOrdinary()
          : taxChecks.map(([field, name], at) => this.renderText(name, field, at === taxChecks.length - 1))}
      </SheetFrame>
    );
  }
}

/** Asks for an invoice in a sheet from the bottom. */
export function openInvoice(options: InvoiceOptions): void {
  const sheet = createRef<OverlayHandle>();
  const form = createRef<InvoiceForm>();
  const close = () => sheet.current?.close();
  const leave = () => (form.current?.isUnsent() ? askToDrop(close) : close());
  Overlay.show(
    <Overlay.PullView ref={sheet} onCloseRequest={leave}>
      <InvoiceForm ref={form} {...options} closeInvoice={close} leave={leave} />
    </Overlay.PullView>,
  );
}
