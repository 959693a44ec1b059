import { createRef } from 'react';
import type { TextInput } from 'react-native';
import type { Done } from '@/core/answer';
import { regular } from '@/core/utils/validation';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { editedRecord } from '@/frame/editedRecord';
import { SwitchBar } from '@/kit/bars/SwitchBar';
import { Card } from '@/kit/Card';
import { EditorFrame } from '@/kit/EditorFrame';
import { InputRow, TextRow } from '@/kit/fields/InputRow';
import type { TextArea } from '@/kit/fields/TextArea';
import { ListRow } from '@/kit/lists/ListRow';
import { Toast } from '@/kit/overlays/Toast';
import type { Contact } from '@/services/customers/relations';
import { SupplierStoreService } from '@/services/customers/supplierStore';
import { everyRow } from '@/services/paged';

interface Form {
  name: string;
  mobile: string;
  position: string;
  remark: string;
  isDefault: boolean;
}
type State = FrameState & Form;

/** Adds somebody to speak to at a customer's, or edits one. */
export default class StoreContactAdd extends BasePage<State> {
  private params = this.getNavigationParams<'StoreContactAdd'>();
  private storeId = Number(this.params.storeId) || 0;
  private contactId = Number(this.params.contactId) || 0;
  private saving = this.writeAction();
  private contact = editedRecord<Contact, Form>({
    ...this.pageHooks,
    name: `contact ${this.contactId || `at ${this.storeId}`}`,
    read: (done) => SupplierStoreService.getContactDetail(this.contactId, done),
    toForm: ({ Name: name = '', PhoneNumber: mobile = '', Title: position = '', Remark: remark = '', IsDefault }) => ({
      name,
      mobile,
      position,
      remark,
      isDefault: Number(IsDefault) === 1,
    }),
    opened: this.contactId > 0 ? undefined : { Id: 0 },
    form: () => this.state,
    fill: (part) => this.setState(part as Form),
    added: this.contactId <= 0 && {
      // Nobody says in which order they come.
      newest: (done) =>
        everyRow(
          (paging, told) => SupplierStoreService.getStoreContact({ storeId: this.storeId, ...paging }, told),
          done,
        ),
      read: ({ Id }, done) => SupplierStoreService.getContactDetail(Id, done),
      by: ['name', 'mobile'],
    },
  });
  private phone = createRef<TextInput>();
  private job = createRef<TextInput>();
  private remark = createRef<TextArea>();

  override state: State = {
    pageTitle: this.contactId > 0 ? '编辑联系人' : '新增联系人',
    name: '',
    mobile: '',
    position: '',
    remark: '',
    isDefault: false,
  };

  override _componentDidMount() {
    if (this.contactId > 0) this.refresh();
  }

  override refresh() {
    this.load(this.contact.read, (form) => this.setState(form));
  }

  protected override isUnsent() {
    return this.contact.isChanged();
  }

  private fault(): string {
    const { name, mobile } = this.state;
    if (!name.trim()) return '请输入姓名';
    if (!regular.matchRealName(name)) return '请输入正确的姓名，仅支持中文、英文、数字和空格';
    if (!mobile) return '请输入电话';
    return regular.isMobile(mobile) ? '' : '请输入正确的电话，仅支持手机号';
  }

  private save = () => {
    const fault = this.fault();
    if (fault) return void Toast.message(fault, 2);
    const { name, mobile, position, remark, isDefault } = this.state;
    const contact = { storeId: this.storeId, name, mobile, position, remark, isDefault };
    const { contactId } = this;
    const send = (done: Done<unknown>) =>
      contactId > 0
        ? SupplierStoreService.updateStoreContact({ ...contact, contactId }, done)
        : SupplierStoreService.addStoreContact(contact, done);
    this.commit(this.saving, (done) => this.contact.write(send, done), {
      success: `${contactId > 0 ? '修改' : '添加'}联系人成功`,
    });
  };

  override _render() {
    const { name, mobile, position, remark, isDefault } = this.state;
    return (
      <EditorFrame saving={this.saving} save={this.save}>
        <Card>
          <InputRow
            title="姓名："
            value={name}
            placeholder="请输入姓名"
            returnKeyType="next"
            blurOnSubmit={false}
            onChangeText={(text) => this.setState({ name: text })}
            onSubmitEditing={() => this.phone.current?.focus()}
          />
          <InputRow
            ref={this.phone}
            title="电话："
            value={mobile}
            placeholder="请输入电话"
            keyboardType="phone-pad"
            returnKeyType="next"
            blurOnSubmit={false}
            onChangeText={(text) => this.setState({ mobile: text })}
            onSubmitEditing={() => this.job.current?.focus()}
          />
          <InputRow
            ref={this.job}
            title="职务："
            value={position}
            placeholder="请输入职务"
            returnKeyType="next"
            blurOnSubmit={false}
            onChangeText={(text) => this.setState({ position: text })}
            onSubmitEditing={() => this.remark.current?.onFocus()}
          />
          <TextRow
            ref={this.remark}
            title="备注："
            value={remark}
            placeholder="请输入备注"
            onChangeText={(text) => this.setState({ remark: text })}
          />
          <ListRow
            title="是否默认："
            bottomSeparator="none"
            detail={
              <SwitchBar
                aria-label="是否默认"
                value={isDefault}
                onValueChange={(isOn) => this.setState({ isDefault: isOn })}
              />
            }
          />
        </Card>
      </EditorFrame>
    );
  }
}
