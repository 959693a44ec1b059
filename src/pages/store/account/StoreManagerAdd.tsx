import { createRef } from 'react';
import type { TextInput } from 'react-native';
import { type Done, reading } from '@/core/answer';
import { lookFirst } from '@/core/flow/lookFirst';
import { changesOf } from '@/core/flow/sharedRecord';
import { regular } from '@/core/utils/validation';
import { BasePage, type FrameState, type PageProps } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { EditorFrame } from '@/kit/EditorFrame';
import { InputRow } from '@/kit/fields/InputRow';
import { Toast } from '@/kit/overlays/Toast';
import { type StoreManager, type StoreManagerInput, StoreProfileService } from '@/services/account/profile';

interface State extends FrameState {
  userName: string;
  password: string;
  name: string;
  nickName: string;
}

/** Adds or edits a login of the store's staff. */
export default class StoreManagerAdd extends BasePage<State> {
  private params = this.getNavigationParams<'StoreManagerAdd'>();
  private id = Number(this.params.Id) || 0;
  private saving = this.writeAction();
  private opened: State;
  /** Under whatever numbers it has been sent, it is one login. */
  private numbers = new Set<string>();
  private added = lookFirst<Pick<State, 'userName' | 'name'>, unknown>({
    name: 'subAccount',
    what: () => [...this.numbers],
    find: ({ userName, name }, told) => {
      const isIt = (row: StoreManager) => row.UserName === userName && row.Name === name;
      StoreProfileService.getStoreManagerList(
        { keyword: userName },
        reading(({ rows }) => rows.some(isIt) || null, told),
      );
    },
  });
  private inputs = [createRef<TextInput>(), createRef<TextInput>(), createRef<TextInput>()];

  constructor(props: PageProps) {
    super(props);
    const { UserName: userName = '', Name: name = '', NickName: nickName = '' } = this.params;
    this.state = { pageTitle: this.id > 0 ? '编辑子账号' : '新增子账号', userName, password: '', name, nickName };
    this.opened = this.state;
  }

  protected override isUnsent() {
    const { userName, password, name, nickName } = this.state;
    return Object.keys(changesOf({ userName, password, name, nickName }, this.opened)).length > 0;
  }

  /** What keeps the login from being saved. */
  private fault(): string {
    const { userName, password, name } = this.state;
    if (!userName) return '请输入登录账号';
    if (!regular.isMobile(userName)) return '登录账号填写不正确！仅支持手机号';
    const keepsPassword = this.id > 0 && !password;
    if (!keepsPassword && !regular.matchPwd(password)) return '密码只能是6-20位英文、数字或者下划线以及点';
    if (!name) return '请输入姓名';
    return regular.matchRealName(name) ? '' : '请输入正确的姓名，仅支持中文、英文、数字和空格';
  }

  /** Adds the login once, though the reply gets lost. */
  private add(input: StoreManagerInput & { password: string }, done: Done<unknown>) {
    const { userName, name } = input;
    // Another page may give this number to somebody else: he is refused, not taken for this one.
    this.numbers.add(`${userName} ${name}`);
    const send = (told: Done<unknown>) => StoreProfileService.addStoreManager(input, told);
    this.added.write({ userName, name }, send, done, JSON.stringify(input));
  }

  private save = () => {
    const fault = this.fault();
    if (fault) return Toast.message(fault);
    const { userName, password, name, nickName } = this.state;
    const input = { userName, password, name, nickName };
    const isEdit = this.id > 0;
    // What stands here as it was may be another by now.
    const change = changesOf(input, this.opened);
    const save = (done: Done<unknown>) =>
      isEdit
        ? StoreProfileService.updateStoreManager({ ...this.params, Id: this.id }, change, done)
        : this.add(input, done);
    this.commit(this.saving, save, { success: isEdit ? '修改子账号成功' : '添加子账号成功' });
  };

  override _render() {
    const { userName, password, name, nickName } = this.state;
    const next = (at: number) => ({
      returnKeyType: 'next' as const,
      onSubmitEditing: () => this.inputs[at].current?.focus(),
    });
    const isEdit = this.id > 0;
    return (
      <EditorFrame saving={this.saving} save={this.save}>
        <Card>
          <InputRow
            title="登录账号"
            required
            value={userName}
            placeholder="请输入登录账号"
            keyboardType="phone-pad"
            onChangeText={(text) => this.setState({ userName: text })}
            {...next(0)}
          />
          <InputRow
            ref={this.inputs[0]}
            title="登录密码"
            required
            secureTextEntry
            value={password}
            placeholder={isEdit ? '不修改密码时，请勿输入' : '请输入登录密码'}
            autoComplete="new-password"
            onChangeText={(text) => this.setState({ password: text })}
            {...next(1)}
          />
          <InputRow
            ref={this.inputs[1]}
            title="员工姓名"
            required
            value={name}
            placeholder="请输入员工姓名"
            onChangeText={(text) => this.setState({ name: text })}
            {...next(2)}
          />
          <InputRow
            ref={this.inputs[2]}
            title="昵称"
            isLast
            value={nickName}
            placeholder="请输入昵称"
            returnKeyType="done"
            returnKeyLabel="保存"
            onChangeText={(text) => this.setState({ nickName: text })}
            onSubmitEditing={this.save}
          />
        </Card>
      </EditorFrame>
    );
  }
}
