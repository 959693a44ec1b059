import { StyleSheet, View } from 'react-native';
import { type Done, found, reasonOf } from '@/core/answer';
import { user } from '@/core/context/account';
import { changesOf } from '@/core/flow/sharedRecord';
import { storePictures } from '@/core/http/upload';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { Card } from '@/kit/Card';
import { EditorFrame } from '@/kit/EditorFrame';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Placeholder } from '@/kit/lists/Placeholder';
import { askToDrop } from '@/kit/overlays/ask';
import { Toast } from '@/kit/overlays/Toast';
import { theme } from '@/kit/theme';
import { LoginService } from '@/services/account/account';
import { type ProfileField, type ProfileSetting, StoreProfileService } from '@/services/account/profile';
import { forms } from '@/services/orders/forms';
import { ProfileFieldRow } from './ProfileFieldRow';
import { type Entry, isPicture, keyOf, toEntry, toField, toForm } from './profileForm';

interface State extends FrameState {
  /** 1 the form, 2 its review; 3 leads away. */
  step: number;
  fields: ProfileField[];
  entries: Record<string, Entry>;
  /** Of the review: 0 waits, 1 passed, -1 turned down for the reason in `remark`. */
  status: number;
  remark: string;
}

const reviews: Record<number, { icon: 'icon_success' | 'close-circle-fill'; color: string; text: string }> = {
  0: { icon: 'icon_success', color: theme.successColor, text: '注册资料已提交，请等待审核' },
  1: { icon: 'icon_success', color: theme.successColor, text: '注册资料审核通过' },
  [-1]: { icon: 'close-circle-fill', color: theme.priceColor, text: '注册资料审核未通过，请重新提交' },
};

/** Where a new store tells what the supplier wants to know of it, and waits to be let in. */
export default class PerfectProfile extends BasePage<State> {
  private profileToken = this.getNavigationParams<'PerfectProfile'>().profileToken ?? '';
  /** What stood in the form before anybody filled it in. */
  private opened: Record<string, Entry> = {};
  private saving = this.writeAction();
  private reapplying = this.writeAction();

  override state: State = {
    pageTitle: '完善账户信息',
    step: 1,
    fields: [],
    entries: {},
    status: 0,
    remark: '',
  };

  override _componentDidMount() {
    this.refresh();
    // A form that is being filled in has nothing to hear.
    this.onWake(() => this.state.step === 2 && this.refresh());
  }

  override refresh() {
    this.load<ProfileSetting>(
      (done) => StoreProfileService.getProfileSetting(this.profileToken, found('', done)),
      (setting) => this.take(setting),
      (message) => message || '完善资料信息获取失败！',
    );
  }

  private take(setting: ProfileSetting) {
    const { stepIndex = 1, data = [], token } = setting;
    if (stepIndex === 3) return this.complete(token, '资料已完善');
    if (stepIndex === 1) {
      // What has been filled in stays.
      if (this.state.step === 1 && this.state.fields.length) return;
      const fields = (data as ProfileField[]).map(toField);
      const entries = Object.fromEntries(fields.map((field) => [keyOf(field), toEntry(field)]));
      this.opened = entries;
      return this.setState({ step: 1, fields, entries });
    }
    const [review] = data as { Status?: number; Remark?: string }[];
    this.setState({ step: stepIndex, status: Number(review?.Status) || 0, remark: review?.Remark ?? '' });
  }

  /** The server lets the store in, with a token at once. */
  private complete(token: string | undefined, words: string) {
    this.setState({ step: 3, status: 1 });
    Toast.success(words + (token ? '，正在自动登录！' : '，即将返回登录！'), 2);
    this.later(() => (token ? this.login(token) : this.goLeftBack()), 2000);
  }

  private login(token: string) {
    const entered: Done<unknown> = (ok, answer) => {
      if (!this.alive) return;
      if (ok) Toast.success('登录成功，即将跳转至首页！', 2);
      else Toast.error(reasonOf(answer) || '登录失败，请重新登录！', 2);
      this.later(() => (ok ? NavigateHelper.navigate(user.initRoute('Home')) : this.goLeftBack()), 2000);
    };
    LoginService.tokenLogin('store', token, entered, () => this.alive);
  }

  protected override isUnsent() {
    const { step, entries } = this.state;
    const isFilled = (key: string) => Object.keys(changesOf(entries[key], this.opened[key])).length > 0;
    return step === 1 && Object.keys(entries).some(isFilled);
  }

  /** Whoever leaves is a guest again. */
  protected override detour() {
    const leave = () => this.loginOut();
    return this.wouldLose() ? () => askToDrop(leave) : leave;
  }

  private change = (field: ProfileField, part: Partial<Entry>) =>
    this.setState(({ entries }) => ({
      entries: { ...entries, [keyOf(field)]: { ...entries[keyOf(field)], ...part } },
    }));

  private save = () => {
    const { fields, entries } = this.state;
    if (!fields.length || !forms.formValidate(toForm(fields, entries))) return;
    const { profileToken } = this;
    const pictures = fields.filter(isPicture).flatMap((field) => entries[keyOf(field)].images);
    const send = (done: Done<ProfileSetting | null>) =>
      storePictures(
        pictures,
        (ok, stored) =>
          ok
            ? StoreProfileService.saveProfileSetting(
                profileToken,
                forms.getValueXmls(toForm(fields, entries, stored)),
                done,
              )
            : done(false, stored),
        { profileToken },
      );
    this.commit(this.saving, send, { failure: '保存失败，请稍后再试', stays: true, onward: this.saved });
  };

  private saved = (answer: ProfileSetting | null) => {
    if (answer?.stepIndex === 3) return this.complete(answer.token, '保存成功');
    Toast.success('保存成功，请等待管理员审核！', 2);
    this.setState({ step: 2, status: 0, remark: '', fields: [], entries: {} });
    this.refresh();
  };

  private reapply = () =>
    this.commit(this.reapplying, (done) => StoreProfileService.reapplyProfileSetting(this.profileToken, done), {
      success: '',
      stays: true,
    });

  private renderReview() {
    const { step, status, remark } = this.state;
    const review = reviews[status];
    if (!review) return null;
    return (
      <View style={styles.review}>
        <Icon icon={review.icon} size={72} color={review.color} />
        <Label size="lg" align="center" text={review.text} />
        {status === -1 && remark ? <Label type="gray" size="sm" align="center" text={remark} /> : null}
        {step === 3 ? null : status === 1 ? (
          <Button type="primary" size="lg" title="返回登录" onPress={() => this.goLeftBack()} />
        ) : status === -1 ? (
          <Button type="primary" size="lg" title="重新提交" disabled={this.reapplying.busy} onPress={this.reapply} />
        ) : null}
      </View>
    );
  }

  override _render() {
    const { step, fields, entries } = this.state;
    if (step !== 1) return this.renderReview();
    return (
      <EditorFrame title="保存并提交" running="提交中..." saving={this.saving} save={this.save}>
        {fields.length ? null : <Placeholder text="没有可填写的资料，请稍后重试" again={() => this.refresh()} />}
        <Card>
          {fields.map((field) => (
            <ProfileFieldRow
              key={field.Id}
              field={field}
              entry={entries[keyOf(field)]}
              profileToken={this.profileToken}
              change={(part) => this.change(field, part)}
            />
          ))}
        </Card>
      </EditorFrame>
    );
  }
}

const styles = StyleSheet.create({ review: { alignItems: 'center', gap: 16, paddingTop: 80, paddingHorizontal: 32 } });
