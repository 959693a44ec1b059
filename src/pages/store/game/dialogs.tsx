import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Html } from '@/components/site/Html';
import { Button } from '@/kit/Button';
import { Label, Run } from '@/kit/Label';
import { Overlay } from '@/kit/overlays/Overlay';
import { openSheet } from '@/kit/overlays/Sheet';
import { Imager } from '@/kit/pictures/Imager';
import { theme } from '@/kit/theme';
import type { GameInfo, GamePrize } from '@/services/marketing/prizeGame';
import { Corner, NoGiftPicture } from './pictures';

const OWN_RULES = [
  '1、登录账号后，即可开始游戏，一个人最多只能中奖一次；',
  '2、用户不得通过任何人工或者技术的作弊方式参与活动，一旦发现用户存在作弊行为，即有权取消作弊用户参与活动的资格和中奖资格，有权追回已经发放的奖品。',
  '3、主办方内部员工不得参加本次游戏。',
  '4、主办方将在核实中奖者正确信息后在活动页面上公布中奖名单。最终中奖名单，以官方公布中奖名单为准；',
];

export function openRules({ StartTime = '', EndTime = '', Descr = '' }: GameInfo): void {
  const rules = Descr.trim();
  openSheet({
    title: '游戏说明',
    render: () => (
      <View style={styles.rules}>
        <Label bold text="游戏时间" />
        <Label type="gray" size="sm" number text={`${StartTime} 至 ${EndTime}`} />
        <Label bold text="游戏规则" />
        {rules ? (
          <Html source={rules} />
        ) : (
          OWN_RULES.map((line) => <Label key={line} type="gray" size="sm" text={line} />)
        )}
      </View>
    ),
  });
}

function openBox(
  title: string,
  button: string,
  press: (() => void) | undefined,
  body: ReactNode,
  foot?: ReactNode,
): void {
  const key = Overlay.show(
    <Overlay.View modal overlayOpacity={0.6}>
      <View role="alertdialog" aria-modal aria-label={title} style={styles.box}>
        {body}
        <View style={styles.foot}>
          {foot}
          <Button
            size="lg"
            type="primary"
            title={button}
            onPress={() => {
              Overlay.hide(key);
              press?.();
            }}
            style={styles.button}
          />
        </View>
      </View>
    </Overlay.View>,
  );
}

const GOODS = 0;

/** What has been won. A prize that is sent is claimed from here. */
export function openWin({ PrizeName = '', PrizePic, PrizeType }: GamePrize, claim: () => void): void {
  const isSent = PrizeType === GOODS;
  openBox(
    '恭喜您中了',
    isSent ? '领取奖品' : '确定',
    isSent ? claim : undefined,
    <>
      <Label size="xl" bold align="center" text="恭喜您中了" />
      <Imager source={{ uri: PrizePic }} style={styles.prize} />
      <Label size="lg" bold align="center" text={PrizeName} />
    </>,
    <Corner />,
  );
}

export function openLoss(): void {
  openBox(
    '没有中奖',
    '知道了',
    undefined,
    <>
      <Label align="center">
        <Run size="xxl">奖品</Run>被小伙伴抢走了！
      </Label>
      <NoGiftPicture size={130} />
    </>,
  );
}

const styles = StyleSheet.create({
  rules: { gap: 8, padding: theme.cardPadding, paddingBottom: 24 },
  box: {
    width: '80%',
    maxWidth: 340,
    alignItems: 'center',
    gap: 12,
    paddingTop: 24,
    borderRadius: theme.cardRadius,
    overflow: 'hidden',
    backgroundColor: theme.cardColor,
  },
  prize: { width: 150, height: 150 },
  foot: { width: '100%', alignItems: 'center', paddingTop: 8, paddingBottom: 24 },
  button: { minWidth: 160 },
});
