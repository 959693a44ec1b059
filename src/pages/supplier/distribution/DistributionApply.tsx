import { ScrollView, StyleSheet, View } from 'react-native';
import { NavigateHelper } from '@/core/navigation/navigate';
import { formatFloat } from '@/core/utils/numbers';
import { isOn, num } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { Card } from '@/kit/Card';
import { Label } from '@/kit/Label';
import { Confirm } from '@/kit/overlays/Confirm';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { Tag } from '@/kit/Tag';
import { theme } from '@/kit/theme';
import { DistributionService, type DistributorLimit } from '@/services/distribution/distribution';

interface State extends FrameState {
  limit: DistributorLimit;
}

const APPROVED = 2;
const money = (value: unknown) => formatFloat(num(value));

/** What a store needs to become a distributor, and its application. */
export default class DistributionApply extends BasePage<State> {
  private applying = this.writeAction();
  /** What has come of the application is being said, and leads on from there. */
  private isTelling = false;

  override state: State = { pageTitle: '申请分销', limit: {} };

  override _componentDidMount() {
    this.onWake();
    this.refresh();
  }

  override refresh() {
    this.load(
      DistributionService.getDistributorLimit,
      (limit) => {
        this.setState({ limit });
        if (num(limit.ApplyStatus) !== APPROVED || this.isTelling || !this.isOnTop()) return;
        Toast.message('您已成为分销商！');
        this.toCentre();
      },
      (message) => message || '获取分销条件失败，请稍后再试',
    );
  }

  /** This page does not stay beneath the centre. */
  private toCentre() {
    this.goToBack();
    NavigateHelper.navigate('DistributionMain');
  }

  private submitApply = () => {
    const { Register, Consume, Target, ApplyStatus } = this.state.limit;
    if (!isOn(Register)) return void Toast.message('您还没有注册成为订货商，请注册后再来吧！');
    if (num(Consume) < num(Target)) {
      return void Toast.message(`您还没有消费满${money(Target)}元，请消费满额后再来吧！`);
    }
    this.commit<number>(this.applying, (done) => DistributionService.applyDistributor(num(ApplyStatus) < 0, done), {
      success: '',
      stays: true,
      next: (status) => this.showSuccessOverlay(status),
    });
  };

  private showSuccessOverlay(status: number) {
    const isApproved = status === APPROVED;
    this.isTelling = true;
    const close = () => {
      this.isTelling = false;
      Confirm.hide(key);
      if (!this.isOnTop()) return;
      if (isApproved) this.toCentre();
      else this.refresh();
    };
    const key = Confirm.show({
      description: isApproved ? '恭喜您已成为分销商' : '您的申请已提交成功，请等待管理员审核',
      button: [{ text: isApproved ? '去分销中心' : '我知道了', type: 'sure', onPress: close }],
      onCloseRequest: close,
    });
  }

  override _render() {
    const { Register, Consume, Target, ApplyStatus } = this.state.limit;
    const isReached = num(Consume) >= num(Target);
    const status = num(ApplyStatus);
    const texts: Record<number, string | undefined> = { 1: '正在审核', [APPROVED]: '申请通过' };
    const steps: [title: string, isDone: boolean, mark: string, note?: string][] = [
      ['注册成为订货商', isOn(Register), isOn(Register) ? '已注册' : '未注册'],
      [`累计消费满 ${money(Target)}元`, isReached, isReached ? '已达成' : '未达成', `已消费 ${money(Consume)}元`],
    ];
    return (
      <View style={pageStyles.flex1}>
        <ScrollView style={pageStyles.flex1} contentContainerStyle={pageStyles.cards}>
          <Card title="申请分销的前提" inside>
            {steps.map(([title, isDone, mark, note], at) => (
              <View key={title} style={styles.step}>
                <View style={styles.side}>
                  <View style={styles.dot} />
                  {at < steps.length - 1 ? <View style={styles.line} /> : null}
                </View>
                <View style={styles.about}>
                  <View style={pageStyles.line}>
                    <Label number style={pageStyles.flex1} text={title} />
                    <Tag text={mark} tone={isDone ? 'success' : 'warning'} />
                  </View>
                  {note ? <Label type="gray" size="sm" number text={note} /> : null}
                </View>
              </View>
            ))}
          </Card>
          <Card title="分销商特权" inside>
            <Label type="gray" size="sm" text="拥有自己专属推广链接和二维码，快速发展下级分销商和会员。" />
            <Label type="gray" size="sm" text="下级会员消费，您可以获得佣金收益。" style={styles.next} />
          </Card>
        </ScrollView>
        <FootBar>
          <Button
            type="primary"
            size="lg"
            title={texts[status] ?? '申请分销'}
            disabled={status > 0 || this.applying.busy}
            onPress={this.submitApply}
          />
        </FootBar>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  step: { flexDirection: 'row', gap: 10 },
  side: { width: 8, alignItems: 'center', paddingTop: 7 },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: theme.primaryColor },
  line: { flex: 1, width: 1, marginTop: 4, backgroundColor: theme.hairlineColor },
  about: { flex: 1, gap: 4, paddingBottom: 16 },
  next: { marginTop: 6 },
});
