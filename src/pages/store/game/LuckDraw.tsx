import { Dimensions, ScrollView, StyleSheet, View } from 'react-native';
import { type Done, reasonOf } from '@/core/answer';
import { flags } from '@/core/context/flags';
import { sendOnce } from '@/core/flow/write';
import { askLogin, NavigateHelper } from '@/core/navigation/navigate';
import { inGroups } from '@/core/utils/records';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { Label, Run } from '@/kit/Label';
import { Placeholder } from '@/kit/lists/Placeholder';
import { Toast } from '@/kit/overlays/Toast';
import { Imager } from '@/kit/pictures/Imager';
import { SegmentedCarousel } from '@/kit/pictures/SegmentedCarousel';
import { Touch } from '@/kit/Touch';
import { enlarged, sheetOnUse, theme } from '@/kit/theme';
import { type GameInfo, type GamePrize, PrizeGameService } from '@/services/marketing/prizeGame';
import { claimForm, openClaim } from './claim';
import { openLoss, openRules, openWin } from './dialogs';
import { Background, Clouds, festive, PrizePicture, StartPicture } from './pictures';
import { BOARD, CELLS, restingWheel, startWheel, turnWheel, type Wheel } from './wheel';

interface State extends FrameState {
  info?: GameInfo;
  /** Draws left. */
  count: number;
  /** Nothing until they are known. */
  winners?: string[][];
  isWinnersLost: boolean;
  wheel: Wheel;
}

/** A draw that has ended, until its result has been seen. */
interface Outcome {
  prize: GamePrize;
  resultId: number;
}

const COSTS_POINTS = 2;
const ANOTHER_DRAW = 2;
const NOTHING = 3;
const LINES = 5;

/** A board of eight prizes around the button that draws one of them. */
export default class LuckDraw extends BasePage<State> {
  private id = Number(this.getNavigationParams<'LuckDraw'>().id) || 0;
  private contact = claimForm();
  private drawing = this.writeAction();
  private outcome?: Outcome;

  override state: State = { pageTitle: '抽奖', count: 3, isWinnersLost: false, wheel: restingWheel };

  override _componentDidMount() {
    this.onReturn(this.showOutcome);
    if (!flags.isLogin) {
      return void Toast.message('先登录才能抽奖哟！', 1, () => {
        if (this.isOnTop()) askLogin();
      });
    }
    if (!this.id) {
      const buttons = [{ title: '回到首页', callback: () => NavigateHelper.navigate('Home') }];
      return NavigateHelper.navigate('Error', { message: '参数错误', buttons });
    }
    this.begin();
  }

  private begin() {
    this.contact = claimForm();
    this.refresh();
  }

  /** Who has logged in meanwhile plays on his own account. */
  override account_login_refresh() {
    if (this.id) this.begin();
  }

  override refresh() {
    this.getGameInfo();
    this.getWinningRecord();
  }

  private getGameInfo() {
    this.load<GameInfo>(
      (done) =>
        PrizeGameService.getGameInfo(this.id, (ok, info) =>
          ok && info ? done(true, info) : done(false, (!ok && reasonOf(info)) || '活动不存在或已结束'),
        ),
      (info) => this.setState({ info, count: info.SurplusCount ?? 0 }),
    );
  }

  private getWinningRecord() {
    PrizeGameService.getWinningRecord(
      this.id,
      this.latest('winners', (ok, rows) => {
        this.setState({ isWinnersLost: !ok });
        if (!ok) return;
        const lines = rows.map(({ PlayerName = '', PrizeName = '' }) => `${PlayerName}  抽中${PrizeName}`);
        const pages = inGroups(lines, LINES);
        this.setState({ winners: pages });
      }),
    );
  }

  private prizes = (): GamePrize[] => (this.state.info?.GamePrizes ?? []).slice(0, CELLS);

  // ---- a draw

  private start = () => {
    const { info, count, wheel } = this.state;
    if (this.drawing.busy) return;
    if (info?.UsableMode !== COSTS_POINTS && count <= 0) {
      this.setState({ wheel: { ...wheel, cell: -1 } });
      // The next day has new ones.
      this.getGameInfo();
      return void Toast.message('机会用完啦！', 2);
    }
    const draw = (done: Done<Outcome | null>) =>
      PrizeGameService.getPreInfo(this.id, (ok, result) => {
        if (!ok) return done(false, result);
        const cell = this.prizes().findIndex(({ Id }) => Id === result?.PrizeId);
        if (cell < 0 || !this.alive) return done(true, null);
        this.setState({ wheel: startWheel(wheel) });
        const outcome = { prize: this.prizes()[cell], resultId: result?.ResultId ?? 0 };
        this.roll(cell, () => done(true, this.alive ? outcome : null));
      });
    sendOnce(this.drawing, draw, {
      success: (outcome) => (outcome ? '' : '抽奖结果请查看中奖记录'),
      again: true,
      over: (ok, outcome) => {
        // Refused, it may count all the same.
        if (!ok || !outcome) return this.refresh();
        this.setState(({ count }) => ({ count: Math.max(0, count - 1) }));
        this.outcome = outcome;
        this.showOutcome();
        this.getWinningRecord();
      },
    });
  };

  private roll(cell: number, over: () => void) {
    const { delay } = this.state.wheel;
    setTimeout(() => {
      if (!this.alive) return over();
      const { wheel, isOver } = turnWheel(this.state.wheel, cell);
      this.setState({ wheel });
      if (isOver) over();
      else this.roll(cell, over);
    }, delay);
  }

  /** Waits while another page covers this one. */
  private showOutcome = () => {
    if (!this.outcome || !this.isOnTop()) return;
    const { prize, resultId } = this.outcome;
    this.outcome = undefined;
    if (prize.PrizeType === NOTHING) return openLoss();
    openWin(prize, () => openClaim(this.contact, resultId));
    if (prize.PrizeType === ANOTHER_DRAW) this.getGameInfo();
  };

  // ---- the page

  private renderCell(cell: number, side: number) {
    const prize = this.prizes()[cell] as GamePrize | undefined;
    const isLit = this.state.wheel.cell === cell;
    // Below it a long name has room for two lines.
    const lines = 12 * enlarged() * (prize?.PrizeName ?? '').length > side - 4 ? 2 : 1;
    const picture = Math.min(side - 40, side - 6 - 17 * lines * enlarged());
    return (
      <View key={cell} style={[styles.cell, { width: side, height: side }, isLit && styles.lit]}>
        {prize ? (
          <>
            <Imager source={{ uri: prize.PrizePic }} style={{ width: picture, height: picture }} />
            <Label size="xs" align="center" numberOfLines={2} text={prize.PrizeName} />
          </>
        ) : null}
      </View>
    );
  }

  private renderBoard(side: number) {
    return (
      <View style={styles.board}>
        {BOARD.map((row, at) => (
          <View key={at} style={styles.row}>
            {row.map((cell) =>
              cell === undefined ? (
                <Touch key="start" aria-label="立即抽奖" disabled={this.drawing.busy} onPress={this.start}>
                  <StartPicture size={side} isIdle={!this.drawing.busy} />
                </Touch>
              ) : (
                this.renderCell(cell, side)
              ),
            )}
          </View>
        ))}
      </View>
    );
  }

  override _render() {
    const { info, count, winners, isWinnersLost } = this.state;
    if (!info && !flags.isLogin) {
      return (
        <Placeholder text="先登录才能抽奖哟！">
          <Button type="primary" title="登录" onPress={askLogin} />
        </Placeholder>
      );
    }
    if (!info) return null;
    const { width } = Dimensions.get('window');
    const link = (text: string, onPress: () => void) => (
      <Touch role="link" reach={8} onPress={onPress}>
        <Label type="white" size="sm" text={text} />
      </Touch>
    );
    return (
      <ScrollView style={styles.page} contentContainerStyle={styles.content}>
        <Background width={width} />
        <View style={styles.head}>
          {link('游戏说明', () => openRules(info))}
          {link('中奖记录', () => NavigateHelper.navigate('GameRecord'))}
        </View>
        {this.renderBoard((Math.min(width, 480) - 108) / 3)}
        <Label type="white" align="center" number>
          {info.UsableMode === COSTS_POINTS ? (
            <>
              消耗<Run size="xl">{info.GameIntegral ?? 0}</Run>积分抽奖一次
            </>
          ) : (
            <>
              你还有<Run size="xl">{count}</Run>次机会
            </>
          )}
        </Label>
        <Clouds width={width} />
        <View style={styles.winners}>
          <Label type="white" size="lg" bold role="heading" text="中奖名单" />
          <View style={styles.names}>
            <PrizePicture size={80} />
            {winners?.length ? (
              <SegmentedCarousel horizontal={false} style={styles.carousel}>
                {winners.map((lines, at) => (
                  <View key={at}>
                    {lines.map((line, place) => (
                      <Label key={place} type="white" size="xs" numberOfLines={1} style={styles.line} text={line} />
                    ))}
                  </View>
                ))}
              </SegmentedCarousel>
            ) : winners ? (
              <Label type="white" size="sm" text="还没有人中奖，快来试试" />
            ) : (
              <Touch reach={12} disabled={!isWinnersLost} onPress={() => this.getWinningRecord()}>
                <Label type="white" size="sm" text={isWinnersLost ? '加载失败，点击重新加载' : '正在加载…'} />
              </Touch>
            )}
          </View>
        </View>
      </ScrollView>
    );
  }
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    page: { flex: 1, backgroundColor: festive.ground },
    content: { alignItems: 'center', gap: 14, paddingBottom: 24 },
    head: {
      flexDirection: 'row',
      justifyContent: 'space-between',
      alignSelf: 'stretch',
      paddingHorizontal: 16,
      paddingTop: 16,
    },
    board: { gap: 6, padding: 12, borderRadius: 16, backgroundColor: theme.cardColor },
    row: { flexDirection: 'row', gap: 6 },
    cell: {
      alignItems: 'center',
      justifyContent: 'center',
      gap: 2,
      paddingHorizontal: 2,
      borderRadius: 8,
      backgroundColor: festive.cell,
    },
    lit: { backgroundColor: festive.lit },
    winners: { alignSelf: 'stretch', gap: 10, paddingHorizontal: 16 },
    names: { flexDirection: 'row', alignItems: 'center', gap: 16 },
    carousel: { flex: 1, height: 100 * enlarged() },
    line: { height: 20 * enlarged() },
  }),
);
