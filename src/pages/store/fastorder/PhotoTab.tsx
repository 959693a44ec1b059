import { ScrollView, StyleSheet, View } from 'react-native';
import type { Done } from '@/core/answer';
import { lookFirst } from '@/core/flow/lookFirst';
import { sendOnce } from '@/core/flow/write';
import { storePictures } from '@/core/http/upload';
import { NavigateHelper } from '@/core/navigation/navigate';
import type { SelectImage } from '@/core/utils/fileUtils';
import { Button } from '@/kit/Button';
import { Card } from '@/kit/Card';
import { Label } from '@/kit/Label';
import { ask } from '@/kit/overlays/ask';
import { Toast } from '@/kit/overlays/Toast';
import { Part } from '@/kit/Part';
import { pageStyles } from '@/kit/pageStyles';
import { UploadImager } from '@/kit/pictures/UploadImager';
import { theme } from '@/kit/theme';
import { PlacingService } from '@/services/orders/placing';
import { CameraPicture } from './CameraPicture';

interface Sent {
  photos: string;
}

const MOST_PICTURES = 9;

const namesOf = (images: readonly SelectImage[]) => images.map(({ imageUrl }) => imageUrl).join();

/** Sends pictures of what the store wants; the site's staff call and enter the order. */
export class PhotoTab extends Part<object, { cameraImages: SelectImage[] }> {
  override state = { cameraImages: [] as SelectImage[] };
  private submitting = this.writeAction();
  /** The pictures as they were chosen. */
  private sending = '';

  private orders = lookFirst<Sent, unknown>({
    name: 'photos',
    // Other pictures are another order.
    what: () => [this.sending],
    find: ({ photos }, done) => {
      PlacingService.pageCameraOrder({}, (ok, page) =>
        ok ? done(true, page.rows.some(({ Photos }) => Photos === photos) || null) : done(false, page),
      );
    },
  });

  private submit = () => {
    // More may be chosen while these are sent.
    const sent = this.state.cameraImages;
    if (!sent.length) return Toast.message('请先添加照片');
    const submit = (done: Done<unknown>) =>
      storePictures(sent, (stored, answer) => {
        if (!stored) return done(false, answer);
        const photos = answer.map(({ path }) => path);
        const send = (told: Done<unknown>) => PlacingService.submitCameraOrder({ photos }, told);
        this.sending = namesOf(sent);
        this.orders.write({ photos: photos.join(',') }, send, done);
      });
    sendOnce(this.submitting, submit, { again: true, over: (ok, _) => ok && this.celebrate(sent) });
  };

  private celebrate(sent: readonly SelectImage[]) {
    const clear = () =>
      this.setState(({ cameraImages }) => ({ cameraImages: cameraImages.filter((image) => !sent.includes(image)) }));
    ask({
      title: '提交成功',
      text: '我们将尽快与您联系核实订单相关信息\n请保持电话畅通',
      buttons: [{ text: '我知道了', main: true, press: clear }],
    });
  }

  override render() {
    const { cameraImages } = this.state;
    const { busy } = this.submitting;
    return (
      <View style={pageStyles.flex1}>
        <ScrollView style={pageStyles.flex1} contentContainerStyle={styles.page}>
          <View style={styles.words}>
            <Label size="lg" bold align="center" text="您可以拍照或从相册选择照片" />
            <Label type="gray" size="sm" align="center" text="我们将尽快与您联系" />
          </View>
          {cameraImages.length ? null : <CameraPicture />}
          <Card inside>
            <UploadImager
              maxCount={MOST_PICTURES}
              buttonText="添加照片"
              selectImages={cameraImages}
              onChooseImageCompleted={(images) => this.setState({ cameraImages: images })}
            />
          </Card>
        </ScrollView>
        <View style={styles.foot}>
          <Button
            size="lg"
            type="primary"
            title={busy ? '正在提交' : '提交照片'}
            disabled={busy}
            onPress={this.submit}
          />
          <Button type="link" title="拍照下单记录" onPress={() => NavigateHelper.navigate('CameraOrderList')} />
        </View>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { gap: 16, padding: theme.cardGap, paddingTop: 24 },
  words: { gap: 6 },
  foot: { padding: theme.cardPadding, paddingBottom: 4, backgroundColor: theme.cardColor },
});
