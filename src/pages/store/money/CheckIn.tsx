import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/kit/Button';
import { Card } from '@/kit/Card';
import { Label, Run } from '@/kit/Label';
import { Overlay } from '@/kit/overlays/Overlay';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import type { CheckInInfo } from '@/services/payment/integral';

const RULES = [
  '1、每人每天有一次签到机会，签到可获得积分奖励；',
  '2、每天连续签到，可获得更高的积分奖励；',
  '3、连续签到第7天以后，每天签到获得的积分按连续签到第7天的计算奖励；',
  '4、中断连续签到，则从第1天重新开始计算。',
  '5、积分可用于抵扣指定商品的部分价格或全额兑换指定商品。',
];

function open(title: string, content: ReactNode, closed?: () => void) {
  const key = Overlay.show(
    <Overlay.View modal overlayOpacity={0.5} onCloseRequest={() => Overlay.hide(key)} onDisappearCompleted={closed}>
      <View role="dialog" aria-modal aria-label={title} style={styles.box}>
        <Label size="xl" bold align="center" role="heading" text={title} />
        {content}
        <Button type="primary" size="lg" title="我知道了" onPress={() => Overlay.hide(key)} />
      </View>
    </Overlay.View>,
  );
}

export const showRule = (): void =>
  open(
    '签到规则',
    <View style={styles.rules}>
      {RULES.map((rule) => (
        <Label key={rule} type="gray" text={rule} />
      ))}
    </View>,
  );

export const showSign = (points: number, closed: () => void): void =>
  open(
    '恭喜您，今天签到成功',
    <Label type="gray" align="center">
      奖励
      <Run type="danger" size="hero" bold number>
        {` ${points} `}
      </Run>
      积分
    </Label>,
    closed,
  );

/** How long the store has checked in without a gap, and what the days earn. */
export const CheckIn = ({ info }: { info: CheckInInfo }) => (
  <Card
    title={
      <Label type="gray">
        连续签到
        <Run type="default" size="xl" bold number>{` ${info.continuousDay} `}</Run>天
      </Label>
    }
    side={
      <Touch reach={12} onPress={showRule}>
        <Label type="gray" size="sm" text="规则" />
      </Touch>
    }
    inside
  >
    <Label type="gray" size="sm" number text={`签到要连续哦，明天签到奖${info.nextDayCheckinIntegral}积分`} />
    <View style={styles.strip}>
      {info.checkinIntegralRule.map(({ Day, Integral }, at) => {
        const isLit = info.continuousDay > at;
        return (
          <View key={Day} style={styles.day}>
            <View style={[styles.circle, isLit && styles.lit]}>
              <Label type={isLit ? 'white' : 'warning'} size="xs" bold number text={`+${Integral}`} />
            </View>
            <Label type="gray" size="xxs" text={`${at + 1}天`} />
          </View>
        );
      })}
    </View>
  </Card>
);

const styles = StyleSheet.create({
  box: {
    width: '80%',
    maxWidth: 360,
    gap: 16,
    padding: 20,
    borderRadius: theme.cardRadius,
    backgroundColor: theme.cardColor,
  },
  rules: { gap: 8 },
  strip: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', rowGap: 8, marginTop: 12 },
  day: { alignItems: 'center', gap: 4 },
  circle: {
    width: 38,
    height: 38,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 19,
    backgroundColor: theme.warningTint,
  },
  lit: { backgroundColor: theme.primaryColor },
});
