import type { Done } from '@/core/answer';
import { feedback } from '@/core/feedback';
import type { ListPage } from '@/core/flow/pagedList';
import { call, callOptional, callPage } from '@/core/http/http';
import { getVerifyCode } from '@/core/site/loaders';
import { StorageUtils } from '@/core/storage/storage';
import { managerToken } from '@/services/identity';
import { whichPage } from '@/services/paged';
import { orElse, worded } from '@/services/refusals';

const PICTURE_KEY = 'pic_verify_code';
const PICTURE_LIFE = 180_000;

export interface PictureCode {
  /** The picture, a PNG as Base64 text. */
  codeBase64: string;
  codeToken: string;
}

export interface Message {
  Id: number;
  Title?: string;
  Content?: string;
  AddTime?: string;
  IsRead?: number;
  RelateType?: string;
  RelateContent?: string;
  ReceiverFlag?: number;
}

/** Whose messages: a party's flag and id. */
export interface Receiver {
  receiverId: number;
  receiverFlag: number;
}

const TERMINAL = { Terminal: 'Moblie' };

const allOf = ({ receiverId = 0, receiverFlag = 0 }: Receiver) => ({
  FKId: receiverId,
  FKFlag: receiverFlag,
  ReceiverId: receiverId,
  ReceiverFlag: receiverFlag,
  ...TERMINAL,
});

/** Verification codes and messages. */
export const MessageService = {
  /** Loads a new picture code; its token is kept for the requests that follow. */
  getPicVerifyCode(done: Done<PictureCode>): void {
    getVerifyCode((ok, answer) => {
      if (!ok) return done(false, answer);
      const { imageBase64: codeBase64, codeToken } = answer;
      StorageUtils.setItem(PICTURE_KEY, codeToken, PICTURE_LIFE);
      done(true, { codeBase64, codeToken });
    });
  },

  /** The token of the picture code shown last; says so when its time is over. */
  pictureToken(): string {
    const token = String(StorageUtils.getItem(PICTURE_KEY) ?? '');
    if (!token) feedback.message('图片验证码过期');
    return token;
  },

  /** Has an SMS code sent. */
  getSmsVerifyCode(params: object, apiName: string, done: Done<unknown>, withPicture = true): void {
    const CodeToken = withPicture ? MessageService.pictureToken() : '';
    if (withPicture && !CodeToken) return done(false, '');
    call(apiName, withPicture ? { ...params, CodeToken } : params, worded(done, orElse('获取验证码失败')));
  },

  /** Checks an SMS code; the page shows the message. */
  validateSms: (apiName: string, mobile: string, code: string, done: Done<unknown>): void =>
    call(apiName, { Token: managerToken(), Mobile: mobile, ValidateCode: code }, done),

  getMessageList(
    pageIndex: number,
    pageSize: number,
    { receiverId = 0, receiverFlag = 0 }: Receiver,
    done: Done<ListPage<Message>>,
  ): void {
    const order = { SortField: 'AddTime', SortDirect: 'DESC' };
    const page = whichPage({ pageIndex, pageSize });
    callPage('info.info.list', { ...page, ...order, ReceiverId: receiverId, ReceiverFlag: receiverFlag }, done);
  },

  /** One message; nothing when the server knows none. */
  getMessageDetail(
    messageId: number,
    { receiverId = 0, receiverFlag = 0 }: Receiver,
    done: Done<Message | null>,
  ): void {
    const fields = { Id: messageId, ReceiverId: receiverId, ReceiverFlag: receiverFlag, ...TERMINAL };
    callOptional('info.info.detail', fields, done);
  },

  markRead: (messageId: number, done: Done<unknown>): void =>
    call('info.info.read', { Id: messageId, ...TERMINAL }, done),
  markReadAll: (receiver: Receiver, done: Done<unknown>): void => call('info.info.readAll', allOf(receiver), done),
  removeAll: (receiver: Receiver, done: Done<unknown>): void => call('info.info.deleteAll', allOf(receiver), done),
};
