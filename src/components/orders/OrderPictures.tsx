import { useEffect, useRef, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { PictureRow } from '@/components/site/PictureRow';
import type { Data, Done } from '@/core/answer';
import { user } from '@/core/context/account';
import { differsIn, sharedRecord } from '@/core/flow/sharedRecord';
import { sendOnce, writeAction } from '@/core/flow/write';
import { asStored, type StoredPicture, storePictures } from '@/core/http/upload';
import type { SelectImage } from '@/core/utils/fileUtils';
import { pictureUrls } from '@/core/utils/images';
import { text } from '@/core/utils/read';
import { Button } from '@/kit/Button';
import { Card } from '@/kit/Card';
import { Label } from '@/kit/Label';
import { ask } from '@/kit/overlays/ask';
import { UploadImager } from '@/kit/pictures/UploadImager';
import { sheetOnUse, theme } from '@/kit/theme';
import type { DetailOrder } from '@/models/orders/detailOrder';
import { OrderStatus, PaidBy } from '@/models/orders/orderStates';
import { OrderService } from '@/services/orders/order';
import { readSource } from './orderSteps';

interface UploadProps {
  /** What the pictures are of, as questions and messages name it: "订单…的汇款凭证". */
  name: string;
  maxCount: number;
  /** The order's pictures of the kind. */
  held: readonly string[];
  /** A new one takes their place. */
  replaces: boolean;
  /** Keeps the stored pictures with the order. */
  save: (paths: string[], done: Done<unknown>) => void;
  success: string;
  saved: (paths: string[]) => void;
  /** Reads the order again. */
  failed: () => void;
}

/**
 * Pictures that are kept with the order once they are chosen. What fails stays here, to be sent again or taken out, and
 * is asked about once the order has been left, whichever way.
 */
function PictureUpload({ name, maxCount, held, replaces, save, success, saved, failed }: UploadProps) {
  const [chosenImages, setImages] = useState<SelectImage[]>([]);
  // One without a reply may have come through.
  const images = chosenImages.filter(({ imageUrl, exist }) => !exist || !held.includes(pictureUrls(imageUrl)[0]));
  const [isSending, setSending] = useState(false);
  const [write] = useState(() => writeAction(setSending));
  const isKept = images.length > 0 && !isSending;

  const [owner] = useState(user.get);
  const askAgain = (left: SelectImage[]) => {
    if (!user.isSame(owner)) return;
    ask({
      title: '提示',
      text: `${name}还没有上传，放弃后不会保留`,
      buttons: [{ text: '放弃' }, { text: '重新上传', main: true, stays: true, press: () => send(left) }],
    });
  };
  // The order is left with the pictures that were drawn last.
  const place = useRef({ isLeft: false, leave: () => {} }).current;
  place.leave = () => {
    place.isLeft = true;
    if (isKept) askAgain(images);
  };
  useEffect(() => () => place.leave(), [place]);

  const send = (chosen: SelectImage[]) => {
    let stored: StoredPicture[] = [];
    const paths = () => stored.map(({ path }) => path);
    const store = (done: Done<unknown>) =>
      storePictures(chosen, (ok, answer) => {
        if (!ok) return done(false, answer);
        stored = answer;
        if (stored.length) save(paths(), done);
        else done(false, '');
      });
    const over: Done<unknown> = (ok, _) => {
      const left = ok ? [] : asStored(chosen, stored);
      if (ok) saved(paths());
      else if (place.isLeft) askAgain(left);
      else failed();
      // An order that has got them after all shows them once.
      setImages(left);
    };
    sendOnce(write, store, { success, again: true, over });
  };
  const change = (all: SelectImage[]) => {
    setImages(all);
    if (all.length <= images.length) return;
    if (!replaces) return send(all);
    ask({
      title: '提示',
      text: `${name}已有图片，会被新图片取代。都要保留时，请把新图片添加到订单附件。`,
      buttons: [
        { text: '取代', press: () => send(all) },
        { text: '取消', main: true, stays: true, press: () => setImages(images) },
      ],
    });
  };

  if (!maxCount && !images.length) return null;
  return (
    <View style={[styles.upload, isSending && styles.sending]} pointerEvents={isSending ? 'none' : 'auto'}>
      <UploadImager
        maxCount={maxCount}
        buttonStyle={styles.small}
        selectImages={images}
        onChooseImageCompleted={change}
      />
      {isSending ? <ActivityIndicator color={theme.primaryColor} /> : null}
      {isKept ? (
        <Button type="link" size="sm" title="重新上传" onPress={() => send(images)} style={styles.again} />
      ) : null}
    </View>
  );
}

const saves = {
  attachments: OrderService.uploadEnclosure,
  vouchers: OrderService.uploadCredential,
  signatures: OrderService.uploadSignPicture,
};

export type PictureKind = keyof typeof saves;

/** How many pictures there is still room for; a kind that is named is shown also without any. */
export type PictureRoom = Partial<Record<PictureKind, number>>;

/** An order takes nine attachments, vouchers of a remittance and signatures of what was shipped. */
export function pictureRoom({ attachments, PayTypeId, Status }: DetailOrder): PictureRoom {
  return {
    attachments: Math.max(0, 9 - attachments.length),
    ...(PayTypeId === PaidBy.remittance && Status !== OrderStatus.voided && { vouchers: 1 }),
    ...([OrderStatus.shipped, OrderStatus.done, OrderStatus.partlyShipped].includes(Status) && { signatures: 1 }),
  };
}

/** Attachments gather; of the others the order keeps those that came last, under these names. */
const FIELDS = { vouchers: 'Credentials', signatures: 'SignPicture' } as const;

/** The order's pictures with those that it has got, their paths joined by ",". */
export const withPictures = (order: DetailOrder, kind: PictureKind, paths: string): Partial<DetailOrder> =>
  kind === 'attachments'
    ? // A reload may have brought them already.
      { attachments: [...new Set([...order.attachments, ...pictureUrls(paths)])] }
    : { [kind]: pictureUrls(paths), DataSource: { ...order.DataSource, [FIELDS[kind]]: paths } };

const TITLES: [kind: PictureKind, title: string][] = [
  ['attachments', '订单附件'],
  ['vouchers', '汇款凭证'],
  ['signatures', '签收凭证'],
];

interface OrderPicturesProps {
  order: DetailOrder;
  room: PictureRoom;
  kept: (kind: PictureKind, paths: string) => void;
  refresh: () => void;
}

/** Keeps pictures with an order: not in the place of those that somebody else has put there unseen. */
function keep({ order, kept }: OrderPicturesProps, kind: PictureKind, paths: string[], done: Done<unknown>): void {
  const send = (sent: Done<unknown>) => saves[kind](order.Id, paths, sent);
  if (kind === 'attachments') return send(done);
  const print = (from: Data) => text(from[FIELDS[kind]]);
  const pictures = sharedRecord<Data>({
    name: `${kind} ${order.OddNumber}`,
    read: (answer) => readSource(order.OddNumber, answer),
    isChanged: differsIn(print),
    renew: (now) => kept(kind, print(now)),
  });
  const wanted = paths.join();
  pictures.write({ shown: order.DataSource, send, wanted, isDone: (now) => print(now) === wanted }, done);
}

/** The pictures that are kept with the order, and room for those that are missing. */
export const OrderPictures = (props: OrderPicturesProps) =>
  TITLES.map(([kind, title]) => {
    const { order, room, kept, refresh } = props;
    const maxCount = room[kind];
    if (!order[kind].length && maxCount === undefined) return null;
    return (
      <Card key={kind}>
        <View style={styles.section}>
          <Label text={title} />
          <PictureRow size={50} pictures={order[kind]} />
          {/* Also without room: only it knows whether the pictures that take it up are its own. */}
          <PictureUpload
            name={`订单${order.OddNumber}的${title}`}
            maxCount={maxCount ?? 0}
            held={order[kind]}
            replaces={kind !== 'attachments' && order[kind].length > 0}
            save={(paths, done) => keep(props, kind, paths, done)}
            success={kind === 'attachments' ? '上传附件成功' : '上传凭证成功'}
            saved={(paths) => kept(kind, paths.join())}
            failed={refresh}
          />
          {maxCount || order[kind].length ? null : <Label type="lightgray" size="sm" text="暂无图片" />}
        </View>
      </Card>
    );
  });

const styles = sheetOnUse(() =>
  StyleSheet.create({
    section: { gap: 8, padding: theme.cardPadding },
    upload: { alignItems: 'flex-start', gap: 6 },
    small: { width: 50, height: 50 },
    sending: { opacity: 0.6 },
    again: { alignSelf: 'flex-start' },
  }),
);
