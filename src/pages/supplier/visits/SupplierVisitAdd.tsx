import { ScrollView, StyleSheet, View } from 'react-native';
import { NO_REPLY_TEXT } from '@/core/answer';
import { NavigateHelper } from '@/core/navigation/navigate';
import type { Pages } from '@/core/navigation/pages';
import { getNowTime } from '@/core/utils/dates';
import type { SelectImage } from '@/core/utils/fileUtils';
import { CallOnceInInterval } from '@/core/utils/press';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { Card } from '@/kit/Card';
import { TextRow } from '@/kit/fields/InputRow';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { UploadImager } from '@/kit/pictures/UploadImager';
import { theme } from '@/kit/theme';
import { BasePage, type FrameState } from '@/pages/BasePage';
import { ClerkService } from '@/services/customers/clerk';
import { AreaService, type LocatedAddress } from '@/services/places/area';

interface State extends FrameState {
  customerId: number;
  customerName: string;
  place?: LocatedAddress;
  isLocating: boolean;
  content: string;
  images: SelectImage[];
}

const MOST = 9;

/** A clerk notes a visit where it takes place. */
export default class SupplierVisitAdd extends BasePage<State> {
  private params = this.getNavigationParams<Pages['SupplierVisitAdd'] & object>();
  private saving = this.writeAction();
  private time = getNowTime();

  override state: State = {
    pageTitle: '拜访',
    customerId: Number(this.params.storeId) || 0,
    customerName: this.params.storeName || '',
    isLocating: false,
    content: '',
    images: [],
  };

  override _componentDidMount() {
    this.locate();
  }

  private locate = () => {
    this.setState({ isLocating: true });
    AreaService.getCurrentAddress(
      this.latest('place', (place: LocatedAddress) => this.setState({ place, isLocating: false })),
      ({ message }) => {
        if (!this.alive) return;
        this.setState({ isLocating: false });
        if (message) Toast.message(message);
      },
    );
  };

  private chooseCustomer = () =>
    CallOnceInInterval.onPress(() =>
      NavigateHelper.pushTo('SupplierStoreList', {
        pageType: 0,
        callback: ({ Id, ShopName, Name }) => this.setState({ customerId: Id, customerName: ShopName || Name }),
      }),
    );

  private save = () => {
    const { customerId: storeId, place, content, images } = this.state;
    if (!place?.longitude || !place.latitude) return void Toast.error('请定位拜访地址！', 1);
    if (!content) return void Toast.error('请输入拜访内容！', 1);
    this.saving.run((end) =>
      ClerkService.saveSignBook({ storeId, ...place, content, images }, (ok, answer) => {
        end(ok);
        // Without a reply the visit may still have been noted.
        if (ok || answer === NO_REPLY_TEXT) this.refreshNavigation();
        if (!ok) return void Toast.error(String(answer) || '拜访失败！', 1);
        Toast.success('拜访成功！', 1);
        if (this.isOnTop()) this.goToBack();
      }),
    );
  };

  override _render() {
    const { customerName, place, isLocating, content, images } = this.state;
    const address = place ? place.province + place.city + place.area + place.address : '';
    return (
      <>
        <ScrollView style={pageStyles.flex1} contentContainerStyle={styles.body} keyboardShouldPersistTaps="handled">
          <Card>
            <ListRow title="拜访客户" detail={customerName} placeholder="请选择" onPress={this.chooseCustomer} />
            <ListRow title="拜访时间" detail={this.time} />
            <ListRow
              title="拜访地址"
              detail={address}
              placeholder={isLocating ? '正在定位…' : '请定位拜访地址'}
              accessory="none"
              bottomSeparator="none"
              accessibilityLabel={`重新定位 ${address}`}
              onPress={this.locate}
            >
              <Icon icon="location" size={20} color={theme.primaryColor} />
            </ListRow>
          </Card>
          <Card>
            <TextRow
              isLast
              showCount
              title="拜访内容"
              value={content}
              maxLength={1200}
              placeholder="请输入签到内容"
              onChangeText={(text) => this.setState({ content: text })}
            />
          </Card>
          <Card inside>
            <Label number text={`拜访拍照(${images.length}/${MOST})`} />
            <View>
              <UploadImager
                buttonType="camera"
                buttonText="添加拍照"
                maxCount={MOST}
                selectImages={[...images]}
                onChooseImageCompeleted={(all) => this.setState({ images: [...all] })}
              />
            </View>
          </Card>
        </ScrollView>
        <FootBar>
          <Button
            type="primary"
            size="lg"
            title={this.saving.running ? '正在提交...' : '提交拜访'}
            disabled={this.saving.busy}
            onPress={() => CallOnceInInterval.onPress(this.save)}
          />
        </FootBar>
      </>
    );
  }
}

const styles = StyleSheet.create({ body: { padding: theme.cardGap, gap: theme.cardGap } });
