import { pickPlace } from '@/components/places/pickPlace';
import { type Done, isLost } from '@/core/answer';
import { text } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { editedRecord } from '@/frame/editedRecord';
import { Button } from '@/kit/Button';
import { Card } from '@/kit/Card';
import { EditorFrame } from '@/kit/EditorFrame';
import { InputRow, TextRow } from '@/kit/fields/InputRow';
import { Icon } from '@/kit/Icon';
import { ListRow } from '@/kit/lists/ListRow';
import { theme } from '@/kit/theme';
import type { Customer } from '@/models/customers/customer';
import { AuthorizeService } from '@/services/account/authorize';
import { PermissionManager } from '@/services/account/permission';
import { StoreProfileService } from '@/services/account/profile';
import { customerList } from '@/services/customers/customerList';
import { forms } from '@/services/orders/forms';

type Place = Pick<Customer, 'province' | 'city' | 'area' | 'address' | 'latitude' | 'longitude'> & { tel: string };
type State = FrameState & Place;

const toPlace = ({ phone: tel, province, city, area, address, latitude, longitude }: Customer): Place => ({
  tel,
  province,
  city,
  area,
  address,
  latitude,
  longitude,
});

/** As the login says. */
function knownPlace(): Place {
  const { role } = AuthorizeService.getEntity();
  return {
    tel: text(role.Tel),
    province: text(role.Province),
    city: text(role.City),
    area: text(role.Area),
    address: text(role.Address),
    latitude: Number(role.Latitude) || 0,
    longitude: Number(role.Longitude) || 0,
  };
}

/** A place is taken over whole. */
const toForm = ({ tel, province, city, area, address, latitude, longitude }: Place) => ({
  tel,
  place: { province, city, area, address, latitude, longitude },
});

/** The store's phone and place, as suppliers and drivers see them. */
export default class StoreAccountEdit extends BasePage<State> {
  private saving = this.writeAction();
  private known = knownPlace();

  override state: State = { pageTitle: '账号设置', ...this.known };

  private fill = ({ place, ...part }: Partial<ReturnType<typeof toForm>>) =>
    this.setState({ ...part, ...place } as Place);

  /** A server that keeps it from stores leaves what the login says. */
  private record = editedRecord({
    ...this.pageHooks,
    name: 'store',
    read: (done: Done<Place>) =>
      customerList.getStore(AuthorizeService.getEntity().fkId, (...answer) => {
        if (answer[0]) done(true, toPlace(answer[1]));
        else if (isLost(answer[1])) done(...answer);
        else done(true, this.known);
      }),
    toForm,
    form: () => toForm(this.state),
    fill: this.fill,
  });

  /** The login knows the record as it was then; it may have been saved since without a reply, or on another device. */
  override refresh() {
    this.load(this.record.read, this.fill);
  }

  protected override isUnsent() {
    return this.record.isChanged();
  }

  private locate = () => {
    const { latitude, longitude, address } = this.state;
    PermissionManager.checkLocation(() =>
      pickPlace({ latitude, longitude, address }, (place) => this.setState(place as State)),
    );
  };

  private save = () => {
    const { tel, province, city, area, address, latitude, longitude } = this.state;
    const form = {
      Tel: { value: tel, validate: 'isnull|mobile', error: '请输入正确的联系电话！仅支持手机号码' },
      Province: { value: province },
      City: { value: city },
      Area: { value: area },
      Address: {
        value: address,
        validate: 'isnull|address',
        error: '请输入正确的联系地址！仅支持中文、英文、数字、括号、下划线和#',
      },
      Latitude: { value: latitude },
      Longitude: { value: longitude },
    };
    if (!forms.formValidate(form)) return;
    const save = (done: Done<unknown>) =>
      this.record.write((sent) => StoreProfileService.saveSetting(form, sent), done);
    this.commit(this.saving, save, { success: '保存成功' });
  };

  override _render() {
    const { tel, province, city, area, address } = this.state;
    return (
      <EditorFrame
        saving={this.saving}
        save={this.save}
        side={<Button size="lg" title="取消" onPress={() => this.goToBack()} />}
      >
        <Card>
          <InputRow
            title="联系电话："
            value={tel}
            placeholder="请输入联系电话"
            keyboardType="phone-pad"
            autoComplete="tel"
            onChangeText={(next) => this.setState({ tel: next })}
          />
          <ListRow
            title="所在地区："
            detail={[province, city, area].filter(Boolean).join(' ')}
            placeholder="请在地图上选择"
            accessory="none"
            onPress={this.locate}
          >
            <Icon icon="location" size={20} color={theme.textSecond} />
          </ListRow>
          <TextRow
            isLast
            title="联系地址："
            value={address}
            placeholder="请输入店铺详细地址"
            onChangeText={(next) => this.setState({ address: next })}
          />
        </Card>
      </EditorFrame>
    );
  }
}
