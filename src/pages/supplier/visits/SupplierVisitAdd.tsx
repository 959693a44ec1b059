import { chooseCustomer } from '@/components/customers/customerList';
import { inTime } from '@/core/flow/awaited';
import { newDocument, type Writing } from '@/core/flow/newDocument';
import { forThisLogin } from '@/core/flow/thisLogin';
import type { Pages } from '@/core/navigation/pages';
import { getNowTime } from '@/core/utils/dates';
import type { SelectImage } from '@/core/utils/fileUtils';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { EditorFrame } from '@/kit/EditorFrame';
import { PicturesRow, TextRow } from '@/kit/fields/InputRow';
import { Icon } from '@/kit/Icon';
import { ListRow } from '@/kit/lists/ListRow';
import { ask } from '@/kit/overlays/ask';
import { Toast } from '@/kit/overlays/Toast';
import { theme } from '@/kit/theme';
import { plainLines } from '@/models/office/texts';
import { PermissionManager } from '@/services/account/permission';
import { ClerkService } from '@/services/customers/clerk';
import type { Visit } from '@/services/customers/visits';
import { AreaService, type LocatedAddress } from '@/services/places/area';

interface State extends FrameState {
  customerId: number;
  customerName: string;
  place?: LocatedAddress;
  isLocating: boolean;
  content: string;
  images: SelectImage[];
}

/** A clerk notes a visit where it takes place. */
export default class SupplierVisitAdd extends BasePage<State> {
  private params = this.getNavigationParams<Pages['SupplierVisitAdd'] & object>();
  private saving = this.writeAction();
  private visits = newDocument<Visit>({
    name: 'visit',
    newest: (done) => ClerkService.getSignBookList({}, done),
  });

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
    // The user may have moved on since he opened the page. A visit that he has begun to write keeps its place.
    this.onWake(() => this.isUnsent() || this.locate());
  }

  protected override isUnsent() {
    const { content, images } = this.state;
    return content !== '' || images.length > 0;
  }

  private locate = () => {
    this.setState({ isLocating: true });
    const lose = ({ message } = new Error()) => {
      if (!this.alive) return;
      this.setState({ isLocating: false });
      if (message) Toast.message(message);
    };
    const take = this.latest('place', (place: LocatedAddress) => this.setState({ place, isLocating: false }));
    PermissionManager.checkLocation(() => AreaService.getCurrentAddress(take, lose), lose);
  };

  private chooseCustomer = () =>
    chooseCustomer(({ Id, ShopName }) => this.setState({ customerId: Id, customerName: ShopName }));

  private save = () => {
    const { customerId, place, content } = this.state;
    if (!place?.longitude || !place.latitude) return void Toast.error('请定位拜访地址！', 1);
    if (!content) return void Toast.error('请输入拜访内容！', 1);
    if (customerId) return this.send(place);
    // Who calls at a shop that is no customer yet has none to choose.
    ask({
      title: '还没有选择拜访客户',
      text: '这次拜访将不计入任何客户，确定提交吗？',
      buttons: [
        { text: '提交', press: () => this.send(place) },
        { text: '选择客户', main: true, press: this.chooseCustomer },
      ],
    });
  };

  private send(place: LocatedAddress) {
    const { customerId: storeId, content, images } = this.state;
    const writing: Writing<Visit> = {
      text: `${storeId} ${content}`,
      whole: JSON.stringify([storeId, content, images]),
      send: (done) => {
        const send = forThisLogin<LocatedAddress>((ok, at) =>
          ok ? ClerkService.saveSignBook({ storeId, ...at, content, images }, done) : done(false, at),
        );
        // Without a network the street may still be missing: look it up now, or send the visit without it.
        inTime<LocatedAddress>(
          (told) => AreaService.addressed(place, told),
          place,
          (at) => send(true, at),
        );
      },
      isIt: ({ StoreId = 0, Content }, done) => done(true, StoreId === storeId && plainLines(Content) === content),
    };
    this.commit(this.saving, (done) => this.visits.write(writing, done), {
      success: '拜访成功！',
      failure: '拜访失败！',
    });
  }

  override _render() {
    const { customerName, place, isLocating, content, images } = this.state;
    const address = place ? place.province + place.city + place.area + place.address || '已定位，暂无街道名称' : '';
    return (
      <EditorFrame title="提交拜访" running="正在提交..." saving={this.saving} save={this.save}>
        <Card>
          <ListRow title="拜访客户" detail={customerName} placeholder="请选择" onPress={this.chooseCustomer} />
          <ListRow title="拜访时间" detail={getNowTime()} />
          <ListRow
            title="拜访地址"
            detail={address}
            placeholder={isLocating ? '正在定位…' : '请定位拜访地址'}
            accessory="none"
            bottomSeparator="none"
            accessibilityLabel={`重新定位 ${address}`}
            onPress={this.locate}
          >
            <Icon icon="location" size={20} color={theme.textSecond} />
          </ListRow>
        </Card>
        <Card>
          <TextRow
            isLast
            showCount
            title="拜访内容"
            value={content}
            maxLength={1200}
            placeholder="请输入拜访内容"
            onChangeText={(text) => this.setState({ content: text })}
          />
        </Card>
        <Card>
          <PicturesRow
            isLast
            title={`拜访拍照(${images.length}/9)`}
            buttonType="camera"
            buttonText="添加拍照"
            images={images}
            onChange={(all) => this.setState({ images: all })}
          />
        </Card>
      </EditorFrame>
    );
  }
}
