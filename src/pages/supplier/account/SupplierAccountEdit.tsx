import type { Done } from '@/core/answer';
import { user } from '@/core/context/account';
import { pushCommander } from '@/core/events';
import { NavigateHelper } from '@/core/navigation/navigate';
import { deUnicode } from '@/core/utils/text';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { editedRecord } from '@/frame/editedRecord';
import { Button } from '@/kit/Button';
import { Card } from '@/kit/Card';
import { EditorFrame } from '@/kit/EditorFrame';
import { InputRow, TextRow } from '@/kit/fields/InputRow';
import { Toast } from '@/kit/overlays/Toast';
import { forms } from '@/services/orders/forms';
import { SupplierProfileService, type SupplierRecord } from '@/services/site/supplier';

interface Form {
  name: string;
  address: string;
  intro: string;
}
type State = FrameState & Form;

const LINE_END = /(&lt;|<)br\s*\/?(&gt;|>)/gi;

const toForm = ({ Name, Address, Intro }: SupplierRecord): Form => ({
  name: deUnicode(Name),
  address: deUnicode(Address),
  intro: deUnicode(Intro).replace(LINE_END, '\n'),
});

/** Only full lines are kept. */
const toRecord = ({ name, address, intro }: Form) => ({
  Name: name,
  Address: address,
  Intro: intro.replace(/[\r\n]+/g, '&lt;br/&gt;'),
});

/** The company as its customers see it. */
export default class SupplierAccountEdit extends BasePage<State> {
  override state: State = { pageTitle: '设置', name: '', address: '', intro: '' };
  private saving = this.writeAction();
  private company = editedRecord<SupplierRecord, Form>({
    ...this.pageHooks,
    name: 'company',
    read: SupplierProfileService.getSupplierInfo,
    toForm,
    form: () => this.state,
    fill: (part) => this.setState(part as Form),
    written: (form) => toForm(toRecord(form)),
  });

  override refresh() {
    this.load(this.company.read, (form) => this.setState(form));
  }

  protected override isUnsent() {
    return this.company.isChanged();
  }

  protected override detour() {
    if (user.fkFlag > 0 && user.fkId > 0) return super.detour();
    const toLogin = () => NavigateHelper.navigate('Login', { canBack: false });
    return () => void Toast.message('检测到您的登录身份信息已失效，请重新登录！', 1, toLogin);
  }

  private save = () => {
    const { Name, Address, Intro } = toRecord(this.state);
    const form = {
      Name: { value: Name, validate: 'isnull' },
      Address: { value: Address, validate: 'isnull', error: '请输入地址' },
      Intro: { value: Intro, validate: 'isnull', error: '请输入主营信息' },
    };
    const save = (done: Done<unknown>) =>
      this.company.write(
        (sent) => SupplierProfileService.saveSetting(form, sent),
        (...answer) => {
          pushCommander('supplier_account_update');
          done(...answer);
        },
      );
    if (forms.formValidate(form)) this.commit(this.saving, save, { success: '保存成功' });
  };

  override _render() {
    const { name, address, intro } = this.state;
    return (
      <EditorFrame
        saving={this.saving}
        save={this.save}
        side={<Button size="lg" title="取消" onPress={() => this.goToBack()} />}
      >
        <Card>
          <InputRow
            title="名称："
            value={name}
            placeholder="请输入企业名称"
            onChangeText={(text) => this.setState({ name: text })}
          />
          <InputRow
            title="地址："
            value={address}
            placeholder="请输入店铺地址"
            onChangeText={(text) => this.setState({ address: text })}
          />
          <TextRow
            isLast
            title="主营："
            maxLength={600}
            value={intro}
            placeholder="请输入主营信息"
            onChangeText={(text) => this.setState({ intro: text })}
          />
        </Card>
      </EditorFrame>
    );
  }
}
