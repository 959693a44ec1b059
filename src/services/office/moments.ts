import { type Done, reading } from '@/core/answer';
import { user } from '@/core/context/account';
import type { ListPage } from '@/core/flow/pagedList';
import { call, callPage } from '@/core/http/http';
import { joinPictures } from '@/core/http/upload';
import type { SelectImage } from '@/core/utils/fileUtils';
import { readNumber } from '@/core/utils/numbers';
import { userToken } from '@/services/identity';
import { type Paging, whichPage } from '@/services/paged';
import type { Colleague } from './colleagues';

export type MomentKind = 'checkin' | 'daily' | 'visit' | 'moment' | 'checkinEarly' | 'checkinLate';

/** A like or a comment. */
export interface MomentComment {
  Id: number;
  /** 1 a comment; anything else is a like. */
  CommentType: number;
  Userid: number;
  Name: string;
  Comment?: string;
  /** To whom it replies; 0 to nobody. */
  receiver?: string;
  receiverId?: number;
  PKid?: string;
  AddTime?: string;
}

/** What someone has done or shared, as the work circle shows it. */
export interface Moment {
  Id: number;
  TextType: MomentKind;
  ManagerId: number;
  UserName?: string;
  Face?: string;
  /** "<br />" breaks a line; people mentioned stand in spans. */
  Text?: string;
  /** Paths joined by "|". */
  PhotoURL?: string;
  LocationDetail?: string;
  AddTime?: string;
  /** The key under which it is liked and commented. */
  PKid?: string;
  Comments?: MomentComment[];
}

export interface MomentQuery extends Paging {
  /** Hidden kinds, joined by ",". */
  filter?: string;
  managerId?: number;
  /** 0: only what mentions the user. */
  mentionMeHistory?: number;
}

export interface MomentInput {
  content?: string;
  images?: readonly SelectImage[];
  longitude?: number;
  latitude?: number;
  address?: string;
  fullAddress?: string;
  /** -1 everybody, ids joined by ",", or 0 nobody. */
  receivers?: string | number;
}

type Target = Pick<Moment, 'Id' | 'TextType' | 'ManagerId' | 'PKid'>;

const me = () => ({ UserId: user.managerId, Token: userToken() });
const colleague = () => ({ ...me(), FKId: user.fkId });

const about = ({ Id, TextType, ManagerId, PKid }: Target, CommentType: 0 | 1) => ({
  MomentId: Id,
  MomentType: TextType,
  CommentType,
  MomentOwenrId: ManagerId,
  PkId: PKid || '',
  ...colleague(),
});

/** Likes or comments. The answer is the id of that, or 0: not every server tells it, and some say other things. */
const say = (moment: Target, type: 0 | 1, said: object, done: Done<number>): void =>
  call(
    'oa.moment.comment.add',
    { ...about(moment, type), ...said },
    reading((id) => readNumber(id) || 0, done),
  );

/** The work circle. */
export const moments = {
  /** Who has mentioned the user; `total` counts them. */
  getMentionMeUser: (done: Done<ListPage<Colleague>>): void =>
    callPage('oa.moment.mentionmeuser', { ManagerId: user.managerId, FKId: user.fkId, Token: userToken() }, done),

  /** Newest first. The server doesn't always count them: a page that is not full is the last. */
  getMomentPages(query: MomentQuery, done: Done<ListPage<Moment>>): void {
    const { filter, managerId = 0, mentionMeHistory } = query;
    const fields = {
      Filter: filter || '',
      ...whichPage(query),
      ...colleague(),
      ...(managerId > 0 && { ManagerId: managerId }),
      ...(mentionMeHistory !== undefined && { MentionMeHistory: mentionMeHistory }),
    };
    callPage<Moment>(
      'oa.moment.getlist',
      fields,
      reading(({ rows }) => ({ rows }), done),
    );
  },

  /** Shares something with the colleagues; what has a picture that can't be stored is not posted. */
  saveMoment(moment: MomentInput, done: Done<unknown>): void {
    joinPictures(moment.images, '|', (ok, photos) => {
      if (!ok) return done(false, photos);
      const fields = {
        ...colleague(),
        PhotoURL: photos,
        Content: moment.content || '',
        Lng: moment.longitude || 0,
        Lat: moment.latitude || 0,
        LocationTitle: moment.address || '',
        LocationDetail: moment.fullAddress || '',
        Receivers: moment.receivers || 0,
      };
      call('oa.moment.add', fields, done);
    });
  },

  deleteMoment: (id: number, done: Done<unknown>): void => call('oa.moment.cancel', { Id: id, ...me() }, done),

  addMomentLike: (moment: Target, done: Done<number>): void => say(moment, 0, { Comment: '' }, done),

  cancelMomentLike: (moment: Target, done: Done<unknown>): void =>
    call('oa.moment.like.cancel', about(moment, 0), done),

  /** Comments, or replies to a comment. */
  addMomentComment(moment: Target, comment: string, to: MomentComment | undefined, done: Done<number>): void {
    const reply = to && to.Userid > 0 && { receiverId: to.Userid, receiver: to.Name };
    say(moment, 1, { Comment: comment, ...reply }, done);
  },

  cancelMomentComment: ({ Id, PKid }: Pick<MomentComment, 'Id' | 'PKid'>, done: Done<unknown>): void =>
    call('oa.moment.comment.cancel', { Id, PkId: PKid || '', ...me() }, done),
};
