import { useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { PictureRow } from '@/components/site/PictureRow';
import type { Done } from '@/core/answer';
import { sendOnce, writeAction } from '@/core/flow/write';
import { storePictures } from '@/core/http/upload';
import type { SelectImage } from '@/core/utils/fileUtils';
import { Button } from '@/kit/Button';
import { Card } from '@/kit/Card';
import { Label } from '@/kit/Label';
import { UploadImager } from '@/kit/pictures/UploadImager';
import { sheetOnUse, theme } from '@/kit/theme';
import { type DetailOrder, pictureUrl } from '@/models/orders/detailOrder';
import { OrderService } from '@/services/orders/order';

interface UploadProps {
  maxCount: number;
  /** The order's pictures of the kind. */
  held: readonly string[];
  /** Keeps the stored pictures with the order. */
  save: (paths: string[], done: Done<unknown>) => void;
  success: string;
  saved: (paths: string[]) => void;
  /** Reads the order again. */
  failed: () => void;
}

/** Pictures that are kept with the order once they are chosen. What fails stays here, to be sent again or taken out. */
export function PictureUpload({ maxCount, held, save, success, saved, failed }: UploadProps) {
  const [chosenImages, setImages] = useState<SelectImage[]>([]);
  // One without a reply may have come through.
  const images = chosenImages.filter(({ imageUrl, exist }) => !exist || !held.includes(pictureUrl(imageUrl)));
  const [isSending, setSending] = useState(false);
  const [write] = useState(() => writeAction(setSending));

  const send = (chosen: SelectImage[]) => {
    let paths: string[] = [];
    const store = (done: Done<unknown>) =>
      storePictures(chosen, (ok, stored) => {
        if (!ok) return done(false, stored);
        paths = stored.map(({ path }) => path);
        if (paths.length) save(paths, done);
        else done(false, '');
      });
    const over: Done<unknown> = (ok, _) => {
      if (ok) saved(paths);
      else failed();
      // What the server has is not sent to it twice, and an order that got it after all shows it once.
      const kept = chosen.map((image, at) => (paths[at] ? { ...image, imageUrl: paths[at], exist: true } : image));
      setImages(ok ? [] : kept);
    };
    sendOnce(write, store, { success, again: true, over });
  };
  // The grid changes its own list and hands it over after every change.
  const change = (all: SelectImage[]) => {
    setImages([...all]);
    if (all.length > images.length) send(all);
  };

  return (
    <View style={[styles.upload, isSending && styles.sending]} pointerEvents={isSending ? 'none' : 'auto'}>
      <UploadImager
        maxCount={maxCount}
        buttonStyle={styles.small}
        selectImages={[...images]}
        onChooseImageCompeleted={change}
      />
      {isSending ? <ActivityIndicator color={theme.primaryColor} /> : null}
      {images.length && !isSending ? (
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
    ...(PayTypeId === 4 && Status !== 8 && { vouchers: 1 }),
    ...([6, 7, 10].includes(Status) && { signatures: 1 }),
  };
}

/** The order's pictures with further ones, given by their full addresses. Only attachments gather. */
export const withPictures = (order: DetailOrder, kind: PictureKind, pictures: string[]): Partial<DetailOrder> => ({
  // A reload may have brought them already.
  [kind]: kind === 'attachments' ? [...new Set([...order.attachments, ...pictures])] : pictures,
});

const TITLES: [kind: PictureKind, title: string][] = [
  ['attachments', '订单附件'],
  ['vouchers', '汇款凭证'],
  ['signatures', '签收凭证'],
];

interface OrderPicturesProps {
  order: DetailOrder;
  room: PictureRoom;
  kept: (kind: PictureKind, pictures: string[]) => void;
  refresh: () => void;
}

/** The pictures that are kept with the order, and room for those that are missing. */
export const OrderPictures = ({ order, room, kept, refresh }: OrderPicturesProps) =>
  TITLES.map(([kind, title]) => {
    const maxCount = room[kind];
    if (!order[kind].length && maxCount === undefined) return null;
    return (
      <Card key={kind}>
        <View style={styles.section}>
          <Label text={title} />
          <PictureRow size={50} pictures={order[kind]} />
          {maxCount ? (
            <PictureUpload
              maxCount={maxCount}
              held={order[kind]}
              save={(paths, done) => saves[kind](order.Id, paths, done)}
              success={kind === 'attachments' ? '上传附件成功' : '上传凭证成功'}
              saved={(paths) => kept(kind, paths.map(pictureUrl))}
              failed={refresh}
            />
          ) : order[kind].length ? null : (
            <Label type="lightgray" size="sm" text="暂无图片" />
          )}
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
