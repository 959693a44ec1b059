import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { CommentView } from '@/components/feed/CommentView';
import { openReply } from '@/components/feed/reply';
import { Price } from '@/components/goods/Price';
import { GoodsRow } from '@/components/goods/parts';
import { Button } from '@/kit/Button';
import { Label } from '@/kit/Label';
import { Overlay } from '@/kit/overlays/Overlay';
import { openSheet, SheetFrame } from '@/kit/overlays/Sheet';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import type { PostProduct } from '@/models/feed/posts';
import { openGoods } from './openGoods';

interface VideoCommentViewProps {
  interactionId: number;
  /** Something has been said or deleted. */
  callback: () => void;
  close: () => void;
}

function VideoCommentView({ interactionId, callback, close }: VideoCommentViewProps) {
  const list = useRef<CommentView>(null);
  const [count, setCount] = useState(0);
  const write = () =>
    openReply({ interactionId }, () => {
      list.current?.loadComment();
      callback();
    });
  const footer = (
    <View style={styles.foot}>
      <Touch onPress={write} style={styles.say}>
        <Label type="gray" size="sm" text="我来评论" />
      </Touch>
    </View>
  );
  return (
    <SheetFrame title={`评论 ${count}`} close={close} footer={footer}>
      <CommentView
        ref={list}
        interactionId={interactionId}
        updateCount={setCount}
        callback={callback}
        onClose={close}
        style={styles.body}
      />
    </SheetFrame>
  );
}

/** What people say about a video. `closed` hears whether something has changed. */
export function openComments(interactionId: number, closed: (isChanged: boolean) => void): void {
  let isChanged = false;
  const change = () => {
    isChanged = true;
  };
  const key = Overlay.show(
    <Overlay.PullView style={styles.sheet} onDisappearCompleted={() => closed(isChanged)}>
      <VideoCommentView interactionId={interactionId} callback={change} close={() => Overlay.hide(key)} />
    </Overlay.PullView>,
  );
}

/** The goods that a video shows. */
export function openVideoGoods(goods: readonly PostProduct[]): void {
  openSheet({
    title: '推荐商品',
    render: (close) => (
      <View style={styles.body}>
        {goods.map((one) => {
          const buy = () => {
            close();
            openGoods(one);
          };
          return (
            <GoodsRow
              key={one.productId}
              source={{ uri: one.pic }}
              size={70}
              body={<Label numberOfLines={2} text={one.name} />}
            >
              <View style={styles.buy}>
                <Price price={one.price} grade={one.grade} />
                <Button size="sm" type="secondary" title="立即购买" onPress={buy} />
              </View>
            </GoodsRow>
          );
        })}
      </View>
    ),
  });
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    sheet: { maxHeight: '75%' },
    body: { minHeight: 200 },
    foot: { padding: theme.cardPadding, borderTopWidth: theme.hairline, borderTopColor: theme.hairlineColor },
    say: {
      height: 36,
      justifyContent: 'center',
      paddingHorizontal: 16,
      borderRadius: 18,
      backgroundColor: theme.groundColor,
    },
    buy: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', marginTop: 4 },
  }),
);
