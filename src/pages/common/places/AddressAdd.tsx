import { createRef } from 'react';
import { StyleSheet, type TextInput, View } from 'react-native';
import { pickPlace } from '@/components/places/pickPlace';
import { pickRegion, type Region } from '@/components/places/RegionPicker';
import { type Done, found, reading } from '@/core/answer';
import { pushCommander } from '@/core/events';
import { deleting } from '@/core/flow/lookFirst';
import { type AreaNode, loadAreas } from '@/core/site/loaders';
import { regular } from '@/core/utils/validation';
import { BasePage, type PageProps } from '@/frame/BasePage';
import { editedRecord } from '@/frame/editedRecord';
import { Button } from '@/kit/Button';
import { SwitchBar } from '@/kit/bars/SwitchBar';
import { Card } from '@/kit/Card';
import { EditorFrame } from '@/kit/EditorFrame';
import { Input } from '@/kit/fields/Input';
import { InputRow, TextRow } from '@/kit/fields/InputRow';
import type { TextArea } from '@/kit/fields/TextArea';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { ask } from '@/kit/overlays/ask';
import { Toast } from '@/kit/overlays/Toast';
import { Touch } from '@/kit/Touch';
import { enlarged, theme } from '@/kit/theme';
import { asListed, parseAddressText } from '@/models/places/addressText';
import {
  type AddressRow,
  AddressService,
  type AreaAddress,
  StoreAddressService,
  toAreaAddress,
} from '@/services/places/address';
import { AreaService } from '@/services/places/area';

interface Draft extends Omit<AreaAddress, 'detail'> {
  lng: number;
  lat: number;
}

interface State {
  draft: Draft;
  paste: string;
}

const SAMPLE = '粘贴或输入地址信息，可智能识别并填写如：张三，13812345678，浙江省杭州市西湖区文三路1号1幢101室';

const empty: Draft = {
  id: 0,
  name: '',
  mobile: '',
  isDefault: false,
  province: '',
  city: '',
  area: '',
  address: '',
  lng: 0,
  lat: 0,
};

/** Region and street are one value: if a colleague has changed the place, all of it is taken over. */
const toForm = ({ name, mobile, isDefault, province, city, area, address }: Omit<AreaAddress, 'id' | 'detail'>) => ({
  name,
  mobile,
  isDefault,
  place: { province, city, area, address },
});

/** The checks before an address is saved, in order, each with what the user is told. */
const checks: [fails: (draft: Draft) => boolean, text: string][] = [
  [({ name }) => !name, '请输入姓名'],
  [({ name }) => !regular.matchRealName(name), '请输入正确的姓名，仅支持中文、英文、数字和空格'],
  [({ mobile }) => !mobile, '请输入电话'],
  [({ mobile }) => !regular.isMobile(mobile), '请输入正确的电话，仅支持手机号'],
  [({ province }) => !province, '请选择省'],
  [({ city }) => !city, '请选择市'],
  [({ area }) => !area, '请选择区/县'],
  [({ address }) => !address, '请输入详细地址'],
  [({ address }) => !regular.matchAddress(address), '请输入正确的地址，仅支持中文、英文、数字、括号、下划线和#'],
];

/** Adds, edits and deletes one address. */
export default class AddressAdd extends BasePage<State> {
  private params = this.getNavigationParams<'AddressAdd'>();
  private service = this.params.fkFlag === 2 ? AddressService : StoreAddressService;
  private saving = this.writeAction();
  /** The store and the staff who serve it both edit it. */
  private record = editedRecord<AreaAddress, ReturnType<typeof toForm>, AddressRow>({
    ...this.pageHooks,
    name: `address ${this.params.fkFlag} ${this.params.address?.id || `of ${this.params.fkId}`}`,
    read: (done) => this.find(found('该收货地址已被删除', done)),
    opened: this.params.address,
    toForm,
    form: () => toForm(this.state.draft),
    fill: ({ place, ...part }) => this.change({ ...part, ...place }),
    added: !this.params.address?.id && {
      newest: (done) => this.list(reading((rows) => ({ rows, total: rows.length }), done)),
      read: (row, done) => done(true, toAreaAddress(row)),
      by: ['name', 'mobile', 'place'],
    },
  });
  private tree: AreaNode[] = [];
  /** The form as the page itself has filled it in, by the phone's position. */
  private located?: Draft;
  private closePicker = () => {};
  private mobile = createRef<TextInput>();
  private address = createRef<TextArea>();

  constructor(props: PageProps) {
    super(props);
    const { address } = this.params;
    const draft = { ...empty, ...address };
    this.state = { pageTitle: draft.id > 0 ? '编辑地址' : '新增地址', draft, paste: '' };
  }

  override _componentDidMount() {
    loadAreas((ok, areas) => {
      if (!this.alive) return;
      if (ok) this.tree = areas.layers;
      if (!this.state.draft.province) this.locate();
    });
  }

  override _componentWillUnmount() {
    this.closePicker();
  }

  protected override isUnsent() {
    const { draft, paste } = this.state;
    if (paste) return true;
    if (draft === this.located) return false;
    if (draft.id > 0) return this.record.isChanged();
    return draft.name !== '' || draft.mobile !== '' || draft.address !== (this.located?.address ?? '');
  }

  private list(done: Done<AddressRow[]>) {
    this.service.loadUserAddressList({ fkId: this.params.fkId ?? 0 }, done);
  }

  /** The address as it is now; nothing once it has been deleted. */
  private find(done: Done<AreaAddress | undefined>) {
    const own = (rows: AddressRow[]) => rows.map(toAreaAddress).find(({ id }) => id === this.params.address?.id);
    this.list(reading(own, done));
  }

  private change = (part: Partial<Draft>) => this.setState(({ draft }) => ({ draft: { ...draft, ...part } }));

  private listed(region: Region) {
    const [province, city, area] = asListed(this.tree, region);
    return { province, city, area };
  }

  /** Fills in the place that was found, unless the user has chosen one meanwhile. */
  private fill(region: Region, address: string, position: { lng?: number; lat?: number } = {}) {
    if (!this.alive || this.state.draft.province) return;
    const { draft } = this.state;
    const located = { ...draft, ...this.listed(region), address: draft.address || address, ...position };
    if (!this.isUnsent()) this.located = located;
    this.setState({ draft: located });
  }

  private locate = () =>
    AreaService.getCurrentAddress(
      ({ longitude: lng, latitude: lat, province, city, area, address }) => {
        if (lng > 0 && lat > 0) this.fill([province, city, area], address, { lng, lat });
        else this.setDefaultArea();
      },
      ({ message }) => {
        // Without the permission the region stays open: a made-up one could be saved unseen.
        if (!message) return;
        Toast.message(message);
        this.setDefaultArea();
      },
    );

  setDefaultArea = () => {
    const province = this.tree[0];
    const city = province?.children[0];
    const area = city?.children[0];
    if (area) this.fill([province.name, city.name, area.name], '');
  };

  onChoseArea = () => {
    const { province, city, area } = this.state.draft;
    this.closePicker = pickRegion([province, city, area], ([nextProvince, nextCity, nextArea]) =>
      this.change({ province: nextProvince, city: nextCity, area: nextArea }),
    );
  };

  onLocationPress = () => {
    const { lat, lng, address } = this.state.draft;
    pickPlace({ latitude: lat, longitude: lng, address }, ({ latitude, longitude, ...at }) => {
      const position = { lng: longitude, lat: latitude };
      if (!('address' in at)) return this.change(position);
      this.change({ ...this.listed([at.province, at.city, at.area]), address: at.address, ...position });
    });
  };

  onParseAddress = () => {
    const { paste, draft } = this.state;
    if (!paste) return Toast.message('请粘贴或输入地址信息');
    const failed = () => Toast.message('地址解析失败，请重新输入');
    parseAddressText(paste, this.tree, draft).then((parsed) => {
      if (!this.alive || this.state.paste !== paste) return;
      if (!parsed) return failed();
      this.change(parsed);
      if (!parsed.province || !parsed.city || !parsed.area) Toast.message('未找到对应的省市区，请手动选择');
    }, failed);
  };

  onSaveAddress = () => {
    const { draft } = this.state;
    const failed = checks.find(([fails]) => fails(draft));
    if (failed) return Toast.message(failed[1]);
    const { province, city, area, address } = draft;
    const record = { ...draft, fkId: this.params.fkId ?? 0, detail: province + city + area + address };
    const send = (done: Done<unknown>) =>
      draft.id > 0 ? this.service.modifyAddress(record, done) : this.service.addAddress(record, done);
    const save = (done: Done<unknown>) =>
      this.record.write(send, (...answer) => {
        if (answer[0]) {
          // The page that opened this one gets the address, even if this one has been closed.
          this.onNavigationCallBack(record);
          // So does an order that goes there, even if that one has been closed as well.
          if (draft.id > 0 && this.service === StoreAddressService) pushCommander('address_changed', record);
        }
        done(...answer);
      });
    this.commit(this.saving, save, { success: `${draft.id > 0 ? '修改' : '添加'}收货地址成功`, failure: '' });
  };

  onDeleteAddress = () => {
    const send = deleting(
      (done) => this.service.deleteAddress(this.state.draft.id, done),
      (done) => this.find(reading((address) => !address, done)),
    );
    const press = () => this.commit(this.saving, send, { success: '删除收货地址成功', failure: '' });
    const buttons = [{ text: '取消' }, { text: '确定', main: true, press }];
    ask({ title: '删除地址', text: '是否确认删除此收货地址？', buttons });
  };

  override _render() {
    const { draft, paste } = this.state;
    const region = [draft.province, draft.city, draft.area].filter(Boolean).join('-');
    return (
      <EditorFrame running="正在保存…" saving={this.saving} save={this.onSaveAddress}>
        <Card>
          <InputRow
            title="姓名："
            aria-label="姓名"
            value={draft.name}
            placeholder="请输入收货人姓名"
            returnKeyType="next"
            onChangeText={(name) => this.change({ name })}
            onSubmitEditing={() => this.mobile.current?.focus()}
          />
          <InputRow
            ref={this.mobile}
            title="电话："
            aria-label="电话"
            value={draft.mobile}
            placeholder="请输入手机号码"
            keyboardType="phone-pad"
            returnKeyType="next"
            onChangeText={(mobile) => this.change({ mobile })}
            onSubmitEditing={() => this.address.current?.onFocus()}
          />
          <ListRow title="地区：">
            <View style={styles.place}>
              <Touch style={styles.region} onPress={this.onChoseArea} aria-label={`地区 ${region || '请选择'}`}>
                <Label type={region ? 'default' : 'lightgray'} align="right" text={region || '请选择省市区'} />
              </Touch>
              <Touch reach={10} onPress={this.onLocationPress} aria-label="在地图上选择">
                <Icon icon="location" size={20} color={theme.textSecond} />
              </Touch>
            </View>
          </ListRow>
          <TextRow
            ref={this.address}
            title="地址："
            aria-label="详细地址"
            value={draft.address}
            placeholder="详细地址，如道路、门牌号、小区、楼栋号、单元室等"
            onChangeText={(address) => this.change({ address })}
          />
          <ListRow title="设为默认：" bottomSeparator="none">
            <SwitchBar
              aria-label="设为默认"
              value={draft.isDefault}
              onValueChange={(isDefault: boolean) => this.change({ isDefault })}
            />
          </ListRow>
        </Card>

        {draft.id > 0 && this.params.enableDelete ? (
          <Touch style={[styles.card, styles.remove]} onPress={this.onDeleteAddress}>
            <Label type="danger" text="删除此收货地址" />
          </Touch>
        ) : null}

        <View style={[styles.card, styles.pasteCard]}>
          <Input
            multiline
            maxLength={140}
            value={paste}
            placeholder={SAMPLE}
            accessibilityLabel="粘贴地址"
            onChangeText={(text) => this.setState({ paste: text })}
            style={[styles.input, styles.paste]}
          />
          <View style={styles.pasteFoot}>
            <Label type="lightgray" size="sm" number text={`${paste.length}/140`} />
            <Button size="sm" type="secondary" title="智能识别" onPress={this.onParseAddress} />
          </View>
        </View>
      </EditorFrame>
    );
  }
}

const styles = StyleSheet.create({
  card: { backgroundColor: theme.cardColor, borderRadius: theme.cardRadius, overflow: 'hidden' },
  input: {
    flex: 1,
    borderWidth: 0,
    outlineWidth: 0,
    outlineStyle: 'solid',
    paddingHorizontal: 0,
    backgroundColor: 'transparent',
  },
  place: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 12 },
  region: { flex: 1, minHeight: theme.touchSize, marginVertical: -8, paddingVertical: 8, justifyContent: 'center' },
  remove: { height: theme.rowHeight, alignItems: 'center', justifyContent: 'center' },
  pasteCard: { padding: theme.cardPadding },
  // Larger letters take more lines, and higher ones.
  paste: { flexGrow: 0, flexBasis: 'auto', height: 84 * enlarged() ** 2, textAlignVertical: 'top' },
  pasteFoot: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
});
