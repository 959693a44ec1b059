import { type Call, type Operations, refuse } from '../call.ts';
import { day, stamp } from '../dates.ts';
import { movePoints } from '../payment/points.ts';
import { records } from '../records.ts';

/** `PrizeType`: 0 goods that are sent, 1 points, 2 another draw, 3 nothing. */
const prize = (Id: number, PrizeName: string, name: string, PrizeType: number, points = 0) => ({
  Id,
  PrizeName,
  name,
  PrizeType,
  points,
});

const PRIZES = [
  prize(1, '谢谢参与', 'thanks', 3),
  prize(2, '10积分', 'coin-10', 1, 10),
  prize(3, '纯牛奶一箱', 'milk', 0),
  prize(4, '再来一次', 'again', 2),
  prize(5, '谢谢参与', 'thanks', 3),
  prize(6, '50积分', 'coin-50', 1, 50),
  prize(7, '冰川纯生一箱', 'lager', 0),
  prize(8, '20积分', 'coin-20', 1, 20),
];

/** Draws bring the prizes in this order, so that everyone who tries the game sees each kind soon. */
const LUCK = [3, 2, 4, 1, 8, 7, 5, 6];

interface Game {
  Id: number;
  /** 1 so many draws for each store, 2 each draw costs points. */
  UsableMode: 1 | 2;
  GameIntegral: number;
  draws: number;
}

const GAMES: Game[] = [
  { Id: 1, UsableMode: 1, GameIntegral: 0, draws: 5 },
  { Id: 2, UsableMode: 2, GameIntegral: 20, draws: 0 },
];

interface Result {
  Id: number;
  GameId: number;
  StoreId: number;
  PlayerName: string;
  PrizeId: number;
  GameTime: string;
  /** 0 to be claimed, 10 to be sent, 20 received. */
  AwardStatus: 0 | 10 | 20;
  contact?: { ContactMan: string; ContactTel: string; ContactAddress: string };
}

const results = records((state): Result[] =>
  [3, 2, 7, 8, 6, 3, 2, 7, 7, 2, 8, 3].map((PrizeId, at) => {
    const store = state.stores[at % 8];
    return {
      Id: at + 1,
      GameId: 1,
      StoreId: store?.Id ?? 0,
      PlayerName: store?.Name ?? '',
      PrizeId,
      GameTime: day(at - 13, '12:08:00'),
      AwardStatus: at === 8 ? 0 : 20,
    };
  }),
);

const prizeOf = (id: number) => PRIZES.find((one) => one.Id === id) ?? (PRIZES[0] as (typeof PRIZES)[number]);
const gameOf = (call: Call) => GAMES.find((one) => one.Id === call.number('Id')) ?? refuse('活动不存在或已结束');

/** Draws that a store made today count; another draw gives one back. */
function left(call: Call, game: Game, store: number): number {
  const today = stamp(new Date()).slice(0, 10);
  const drawn = results(call).filter(
    (one) => one.StoreId === store && one.GameId === game.Id && one.GameTime.startsWith(today),
  );
  return Math.max(0, game.draws - drawn.filter((one) => prizeOf(one.PrizeId).PrizeType !== 2).length);
}

function play(call: Call) {
  const game = gameOf(call);
  const { partyId, flag } = call.caller;
  const store = call.state.stores.find((one) => flag === 1 && one.Id === partyId) ?? refuse('请使用门店账号参与活动');
  if (game.UsableMode === 2) {
    movePoints(call, partyId, { Action: '积分抽奖', Description: '参与九宫格抽奖', Integral: -game.GameIntegral });
  } else if (!left(call, game, partyId)) refuse('今天的抽奖机会已用完');
  const rows = results(call);
  const drawn = rows.filter((one) => one.StoreId === partyId && one.GameTime >= stamp(new Date()).slice(0, 10)).length;
  const won = prizeOf(LUCK[drawn % LUCK.length] ?? 1);
  const Id = rows.length + 1;
  const fields = { Id, GameId: game.Id, StoreId: partyId, PlayerName: store.Name, PrizeId: won.Id };
  rows.push({ ...fields, GameTime: stamp(new Date()), AwardStatus: won.PrizeType === 0 ? 0 : 20 });
  if (won.points) {
    movePoints(call, partyId, { Action: '抽奖奖励', Description: `抽中${won.PrizeName}`, Integral: won.points });
  }
  return { PrizeId: won.Id, ResultId: Id };
}

const isPrize = (one: Result) => prizeOf(one.PrizeId).PrizeType < 2;
const mine = (call: Call) => results(call).filter((one) => one.StoreId === call.caller.partyId && isPrize(one));

export const operations: Operations = {
  'game.game.info': (call) => {
    const game = gameOf(call);
    return {
      GamePrizes: PRIZES.map(({ name, points: _, ...one }) => ({
        ...one,
        PrizePic: `${call.origin}/images/${name}.png`,
      })),
      SurplusCount: left(call, game, call.caller.partyId),
      UsableMode: game.UsableMode,
      GameIntegral: game.GameIntegral,
      StartTime: day(-10, '00:00:00'),
      EndTime: day(20, '23:59:59'),
      Descr:
        game.UsableMode === 2
          ? '<p>每次抽奖消耗20积分，积分奖品即时到账。</p>'
          : '<p>每家门店每天可抽奖5次，实物奖品随下一次送货送达。</p>',
    };
  },
  'game.game.winningrecord': (call) =>
    results(call)
      .filter((one) => one.GameId === call.number('Id') && isPrize(one))
      .slice(-call.number('Rows', 20))
      .reverse()
      .map(({ PlayerName, PrizeId }) => ({ PlayerName, PrizeName: prizeOf(PrizeId).PrizeName })),
  'game.game.play': play,
  'game.myprize.page': (call) => {
    const rows = mine(call).toSorted((a, b) => b.Id - a.Id);
    const data = call.page(rows).map(({ Id, PrizeId, GameTime, AwardStatus }) => {
      return { Id, GameTypeText: '九宫格', PrizeName: prizeOf(PrizeId).PrizeName, GameTime, AwardStatus };
    });
    return { count: rows.length, data };
  },
  'game.awardrecord.save': (call) => {
    const award = call.xml('AwardRecord');
    const one = mine(call).find((row) => row.Id === Number(award.get('ResultId'))) ?? refuse('中奖记录不存在');
    if (one.AwardStatus) refuse('该奖品已经领取');
    const [ContactMan, ContactTel, ContactAddress] = ['ContactMan', 'ContactTel', 'ContactAddress'].map((name) =>
      award.get(name),
    );
    if (!ContactMan || !ContactTel || !ContactAddress) return refuse('请完善领奖信息');
    one.contact = { ContactMan, ContactTel, ContactAddress };
    one.AwardStatus = 10;
  },
  'game.awardrecord.latest': (call) => mine(call).findLast((one) => one.contact)?.contact ?? {},
};
