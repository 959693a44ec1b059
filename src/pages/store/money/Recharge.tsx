import { ScrollView, StyleSheet, View } from 'react-native';
import { Block, type Loaded, toBlock } from '@/components/figures/Block';
import { type Done, isLost } from '@/core/answer';
import { user } from '@/core/context/account';
import { wholesale } from '@/core/context/wholesale';
import { NavigateHelper } from '@/core/navigation/navigate';
import { formatFloat, toFloat } from '@/core/utils/numbers';
import { num } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { Card } from '@/kit/Card';
import { Figure } from '@/kit/Figure';
import { ChoseItem } from '@/kit/fields/ChoseItem';
import { NumberRow } from '@/kit/fields/InputRow';
import { Label } from '@/kit/Label';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import { PaymentService, type Prestore, type RechargeReward } from '@/services/payment/payment';
import { isRate, rateText, rewardOf } from './rewards';

const MOST = 1_000_000;
/** The choice "其他金额". */
const OTHER = 0;

interface State extends FrameState {
  isRecharge: boolean;
  /** A site that refuses to tell it takes top-ups all the same. */
  prestore: Loaded<Prestore | null>;
  /** Null until the server has told them. */
  rules: RechargeReward[] | null;
  selectId: number;
  inputAmount: number | null;
}

const money = (value: unknown) => formatFloat(num(value));

/** The store's prepaid balance, and the way to top it up. */
export default class Recharge extends BasePage<State> {
  private paying = this.writeAction();

  override state: State = {
    pageTitle: '预存款',
    menuRightText: '明细',
    isRecharge: wholesale.coreConfig.IsRecharge,
    prestore: {},
    rules: null,
    selectId: OTHER,
    inputAmount: null,
  };

  override _componentDidMount() {
    this.withSettings(({ IsRecharge }) => this.setState({ isRecharge: IsRecharge }), true);
    this.refresh();
    this.loadRules();
    this.keepFresh();
  }

  override refresh() {
    const heard = toBlock<Prestore | null>((prestore) => {
      if (prestore.fault && this.state.prestore.content !== undefined) Toast.outdated(prestore.fault);
      else this.setState({ prestore });
    });
    PaymentService.getPrestore({ FKFlag: 1, FKId: user.fkId }, this.latest('balance', heard));
  }

  override onRightPress() {
    NavigateHelper.navigate('RechargeDetail');
  }

  /** A site that refuses to tell has no rewards; without a reply nobody knows. */
  private loadRules(then?: (message: string) => void) {
    PaymentService.getRechargeReward(
      { FKFlag: 1, FKId: user.fkId },
      this.latest('rules', (ok, answer) => {
        if (!ok && isLost(answer)) return then?.(answer);
        this.setState({ rules: (ok && answer?.data) || [] }, () => then?.(''));
      }),
    );
  }

  private chosen() {
    const { rules, selectId, inputAmount } = this.state;
    const chip = rules?.find(({ Id }) => selectId !== OTHER && Id === selectId);
    const amount = chip ? num(chip.BaseAmount) : toFloat(inputAmount);
    const reward = chip ? num(chip.Rewards) : rewardOf(amount, rules ?? []);
    return { amount, reward };
  }

  private fault(): string {
    const { amount } = this.chosen();
    if (amount <= 0) return '充值金额错误！金额必须大于0。';
    return amount > MOST ? `充值金额错误！金额不能大于${MOST}。` : '';
  }

  private submit = () => {
    const fault = this.fault();
    if (fault) return void Toast.message(fault);
    this.commit(this.paying, this.send, {
      failure: '',
      onward: (recordToken) => NavigateHelper.navigate('TradePay', { recordToken }),
    });
  };

  /** The reward is part of what is sent. */
  private send = (done: Done<string>): void => {
    if (!this.state.rules) return this.loadRules((message) => (message ? done(false, message) : this.send(done)));
    const { amount, reward } = this.chosen();
    const of = { FKFlag: 1, FKId: user.fkId, rechargeAmount: amount, rechargeReward: reward };
    PaymentService.rechargePay(of, (ok, answer) => done(ok, ok ? answer : answer && '系统繁忙！请稍后重试.'));
  };

  /** The site may reward by other rules now. */
  override readAgain() {
    this.loadRules();
  }

  private renderBalance = (prestore: Prestore | null) => {
    const { EnbBalance, DisBalance, Rewards } = prestore ?? {};
    const lines = [
      ['账户余额', toFloat(num(EnbBalance) + num(DisBalance))],
      ['冻结金额', DisBalance],
      ['充值奖励', Rewards],
    ] as const;
    return (
      <Card inside>
        <View style={styles.balance}>
          <View style={pageStyles.flex1}>
            <Label type="gray" size="sm" text="可用余额（元）" />
            <Figure size="hero" text={money(EnbBalance)} />
          </View>
          <View style={styles.lines}>
            {lines.map(([name, value]) => (
              <View key={name} style={pageStyles.pair}>
                <View style={styles.dot} />
                <Label type="gray" size="sm" text={name} />
                <Label size="sm" number align="right" style={pageStyles.flex1} text={money(value)} />
              </View>
            ))}
          </View>
        </View>
      </Card>
    );
  };

  private renderChoice() {
    const { rules, selectId, inputAmount } = this.state;
    const { amount, reward } = this.chosen();
    const rates = rules?.filter(isRate) ?? [];
    const chips = rules?.filter((rule) => num(rule.RewardType) === 0) ?? [];
    const isOther = !chips.some(({ Id }) => selectId !== OTHER && Id === selectId);
    return (
      <Card title="选择充值金额">
        <View role="radiogroup" style={styles.chips}>
          {chips.map(({ Id = OTHER, BaseAmount }) => (
            <ChoseItem
              key={Id}
              text={num(BaseAmount)}
              checked={Id === selectId}
              style={styles.chip}
              onPress={() => this.setState({ selectId: Id })}
            />
          ))}
          <ChoseItem
            text="其他金额"
            checked={isOther}
            style={styles.chip}
            onPress={() => this.setState({ selectId: OTHER })}
          />
        </View>
        {isOther && rates.length ? (
          <View style={styles.tips}>
            <Label type="gray" size="sm" bold text="充值比率奖励方案" />
            {rates.map((rule, at) => (
              <Label key={rule.Id ?? at} type="gray" size="sm" number text={rateText(rule, at)} />
            ))}
          </View>
        ) : null}
        {isOther ? (
          <NumberRow
            title="充值金额"
            placeholder="请输入充值金额"
            maxLength={7}
            value={inputAmount}
            onChange={(value) => this.setState({ inputAmount: value, selectId: OTHER })}
          />
        ) : null}
        <View style={styles.result}>
          <Label number align="right">
            实际到账：{money(toFloat(amount + reward))}元 {reward > 0 ? `（奖励${money(reward)}元）` : ''}
          </Label>
        </View>
      </Card>
    );
  }

  override _render() {
    const { isRecharge } = this.state;
    return (
      <View style={pageStyles.flex1}>
        <ScrollView
          style={pageStyles.flex1}
          contentContainerStyle={pageStyles.cards}
          keyboardShouldPersistTaps="handled"
        >
          <Block of={this.state.prestore} again={this.refresh} height={93}>
            {this.renderBalance}
          </Block>
          {isRecharge ? this.renderChoice() : null}
        </ScrollView>
        {isRecharge ? (
          <FootBar>
            <Button type="primary" size="lg" title="去充值" disabled={this.paying.busy} onPress={this.submit} />
          </FootBar>
        ) : null}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  balance: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  lines: { gap: 6, minWidth: 150 },
  dot: { width: 5, height: 5, borderRadius: 3, backgroundColor: theme.textDisabled },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 10, paddingHorizontal: theme.cardPadding, paddingBottom: 12 },
  chip: { flexBasis: '30%', flexGrow: 1, maxWidth: '32%', height: 44, margin: 0, paddingHorizontal: 4 },
  tips: {
    gap: 4,
    marginHorizontal: theme.cardPadding,
    marginBottom: 4,
    padding: 10,
    borderRadius: 8,
    backgroundColor: theme.fieldColor,
  },
  result: { padding: theme.cardPadding },
});
