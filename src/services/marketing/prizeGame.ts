import type { Done } from '@/core/answer';
import { user } from '@/core/context/account';
import type { ListPage } from '@/core/flow/pagedList';
import { call, callList, callOptional, callReply, WRITES } from '@/core/http/http';
import { text } from '@/core/utils/read';
import { toXml, type XmlFields } from '@/core/utils/xml';
import { managerToken, siteFields, userToken } from '@/services/identity';
import { type Form, forms } from '@/services/orders/forms';
import { whichPage } from '@/services/paged';
import { refusalText, worded } from '@/services/refusals';

export interface GamePrize {
  Id: number;
  PrizeName?: string;
  PrizePic?: string;
  /** 0 is sent to the winner, 3 is no prize. */
  PrizeType?: number;
}

export interface GameInfo {
  GamePrizes?: GamePrize[];
  /** Draws left. */
  SurplusCount?: number;
  /** 2: draws cost points. */
  UsableMode?: number;
  GameIntegral?: number;
  StartTime?: string;
  EndTime?: string;
  /** The rules in HTML. */
  Descr?: string;
}

export interface PlayResult {
  PrizeId?: number;
  /** Names the prize in a claim. */
  ResultId?: number;
}

export interface PrizeRow {
  Id: number;
  GameTypeText?: string;
  PrizeName?: string;
  GameTime?: string;
  /** 20 received, 10 waits to be sent, else not claimed yet. */
  AwardStatus?: number;
}

export interface AwardContact {
  ContactMan?: string;
  ContactTel?: string;
  ContactAddress?: string;
}

const visitor = () => ({ VisitorId: user.fkId, VisitorFlag: user.fkFlag });

/** The lucky-draw game. */
export const PrizeGameService = {
  getGameInfo: (id: number, done: Done<GameInfo | null>): void =>
    callOptional('game.game.info', { Id: id, Token: managerToken() }, done),

  /** The latest winners. */
  getWinningRecord: (id: number, done: Done<{ PlayerName?: string; PrizeName?: string }[]>): void =>
    callList('game.game.winningrecord', { Id: id, Rows: 20 }, done),

  /** Plays once. */
  getPreInfo: (id: number, done: Done<PlayResult | null>): void =>
    callOptional('game.game.play', { Id: id, Token: managerToken(), Terminal: 'Moblie' }, done, WRITES),

  /** Claims a prize with the contact of a form, whose faults are shown. */
  submitReceivedAward(form: Form, resultId: number, done: Done<unknown>): void {
    if (!forms.formValidate(form)) return done(false, '');
    const { ContactMan, ContactTel, ContactAddress } = forms.getValues(form) as XmlFields;
    const AwardRecord = toXml({ ResultId: resultId, ContactMan, ContactTel, ContactAddress });
    const fields = { ...visitor(), AwardRecord, Token: managerToken() };
    call(
      'game.awardrecord.save',
      fields,
      worded(done, (message) => `失败：${message}`),
    );
  },

  /** The user's prizes, newest first. */
  loadList(pageIndex: number, pageSize: number, done: Done<ListPage<PrizeRow>>): void {
    const page = {
      ...whichPage({ pageIndex, pageSize }),
      keywords: '',
      sortField: 'Id',
      sortDirect: 'desc',
    };
    callReply(
      'game.myprize.page',
      { ...page, ...visitor(), Token: managerToken() },
      (reply) => {
        if (reply.Success) done(true, reply.Content as ListPage<PrizeRow>);
        // The reason stands where the rows would.
        else done(false, refusalText(reply, text(reply.Content)));
      },
      { gives: 'page' },
    );
  },

  /** The contact of the user's last claim. */
  getLastInfo: (done: Done<AwardContact | null>): void =>
    callOptional('game.awardrecord.latest', { Token: userToken(), ...siteFields() }, done),
};
