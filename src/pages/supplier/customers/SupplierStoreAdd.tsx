import { createRef } from 'react';
import { StyleSheet, type TextInput, View } from 'react-native';
import type { AskedBlock, Loaded } from '@/components/figures/Block';
import { pickPlace } from '@/components/places/pickPlace';
import { firstRegion, pickRegion, toRegion } from '@/components/places/RegionPicker';
import { type Done, isLost, reading } from '@/core/answer';
import { wholesale } from '@/core/context/wholesale';
import { lookFirst } from '@/core/flow/lookFirst';
import { loadAreas } from '@/core/site/loaders';
import { toFloat } from '@/core/utils/numbers';
import { isOn } from '@/core/utils/read';
import { regular } from '@/core/utils/validation';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { editedRecord } from '@/frame/editedRecord';
import { SwitchBar } from '@/kit/bars/SwitchBar';
import { Card } from '@/kit/Card';
import { EditorFrame } from '@/kit/EditorFrame';
import { ChoiceRow } from '@/kit/fields/ChoiceRow';
import { InputRow, TextRow } from '@/kit/fields/InputRow';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { Toast } from '@/kit/overlays/Toast';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { type Customer, type CustomerRow, toCustomer } from '@/models/customers/customer';
import { asListed } from '@/models/places/addressText';
import { PermissionManager } from '@/services/account/permission';
import type { CustomerClass } from '@/services/customers/customerList';
import type { Audit, CustomerInput } from '@/services/customers/saveCustomer';
import { SupplierStoreService } from '@/services/customers/supplierStore';
import { ownClerkId } from '@/services/identity';
import { AreaService, type LocatedAddress } from '@/services/places/area';
import { openAuditSheet } from './auditSheet';
import { openTagPicker } from './TagPicker';

type Draft = Omit<Customer & CustomerInput, 'typeId' | 'levelId'> & {
  /** Until somebody chooses, a new customer has the class that is marked as the usual one. */
  typeId?: number;
  levelId?: number;
};

interface State extends FrameState {
  draft: Draft;
}

const NEW: Draft = {
  ...toCustomer({}),
  password: '',
  passed: 1,
  status: true,
  typeId: undefined,
  levelId: undefined,
};

/** What staff write of a customer; a name belongs to its id. */
const writtenIn = ({ typeId, levelId, ...draft }: Draft) => ({
  ...draft,
  id: 0,
  logo: 0,
  code: 0,
  password: 0,
  clerkId: 0,
  expandName: 0,
  typeId,
  typeName: typeId,
  levelId,
  levelName: levelId,
  tagName: draft.tagId,
  selectTagNames: draft.selectTagIds,
  longitude: toFloat(draft.longitude, 4),
  latitude: toFloat(draft.latitude, 4),
});

const WIDE = '\u00a0'.repeat(8);

/** What keeps the customer from being sent. */
function faultOf({ id, userName, password, address, phone }: Draft): string {
  if (!regular.isMobile(userName)) return '登录账号填写不正确！仅支持手机号';
  if (!(id > 0 && !password) && !regular.matchPwd(password)) return '密码只能是6-20位英文、数字或者下划线以及点';
  if (address && !regular.matchAddress(address)) {
    return '详细地址填写不正确！仅支持中文、英文、数字、括号、下划线和#';
  }
  if (phone && !regular.isMobile(phone) && !regular.isTel(phone)) {
    return '联系电话填写不正确！支持手机号码和座机号码';
  }
  return '';
}

/** Adds or edits a customer, or decides about one who has registered itself. */
export default class SupplierStoreAdd extends BasePage<State> {
  private params = this.getNavigationParams<'SupplierStoreAdd'>();
  private storeId = Number(this.params.storeId) || 0;
  private saving = this.writeAction();
  private customer = editedRecord<Customer, Draft>({
    ...this.pageHooks,
    name: `customer ${this.storeId}`,
    read: (done) => SupplierStoreService.getStore(this.storeId, done),
    toForm: (customer) => ({ ...customer, password: '' }),
    form: () => this.state.draft,
    fill: (part) => this.fill(part),
    written: writtenIn,
  });
  /** All logins under which it has been sent: after a lost reply the user may have corrected the login. */
  private logins = new Set<string>();
  private added = lookFirst<Pick<Draft, 'name' | 'phone'>, unknown>({
    name: 'customer',
    what: () => [...this.logins],
    find: ({ name, phone }, told) => {
      const isIt = ({ Name, ShopName, Tel = '' }: CustomerRow) => Tel === phone && [Name, ShopName].includes(name);
      const asked = { passed: 1 as const, keyword: name, pageIndex: 1, pageSize: 20 };
      SupplierStoreService.getStoreList(
        asked,
        reading(({ rows }) => rows.some(isIt) || null, told),
      );
    },
  });
  private types = this.askedChoices(SupplierStoreService.getStoreTypeList);
  private levels = this.askedChoices(SupplierStoreService.getStoreLevelList);
  private cares = this.askedChoices(SupplierStoreService.getStoreTagList);
  /** The draft before the user has changed anything. */
  private former = NEW;
  private phoneTyped = false;
  /** What was entered in the approval sheet, which closes after a refusal. */
  private verdict?: Audit;
  private isAskedAgain = false;
  private closePicker = () => {};
  private fields = {
    account: createRef<TextInput>(),
    password: createRef<TextInput>(),
    contact: createRef<TextInput>(),
    phone: createRef<TextInput>(),
  };

  override state: State = {
    pageTitle: this.titleOf(Number(this.params.passed ?? 1)),
    draft: NEW,
  };

  private titleOf(passed: number): string {
    if (!this.storeId) return '新增客户';
    return passed === 0 ? '审核客户' : '编辑客户';
  }

  override _componentDidMount() {
    this.renewRights();
    for (const classes of [this.types, this.levels, this.cares]) classes.load();
    if (this.storeId) this.refresh();
    else this.locate();
  }

  protected override isUnsent() {
    return JSON.stringify(this.state.draft) !== JSON.stringify(this.former);
  }

  override _componentWillUnmount() {
    this.closePicker();
  }

  override refresh() {
    this.load(this.customer.read, (draft) => {
      this.fill(draft);
      const { province, city, area, address, longitude, latitude } = draft;
      if (!(province || city || area || address || longitude || latitude)) this.locate();
    });
  }

  /** A colleague may have approved the customer meanwhile. */
  private fill(part: Partial<Draft>) {
    this.former = { ...this.former, ...part };
    this.change(part);
    if (part.passed !== undefined) this.setState({ pageTitle: this.titleOf(part.passed) });
  }

  private change = (part: Partial<Draft>) => this.setState(({ draft }) => ({ draft: { ...draft, ...part } }));

  private isPlaced() {
    const { province, address, longitude } = this.state.draft;
    return Boolean(province || address || longitude);
  }

  /** A clerk on the road adds a customer where he stands. In the office only a new one gets the region. */
  private locate() {
    const isOnRoad = ownClerkId() > 0;
    const usual = () => {
      if (this.storeId) return;
      firstRegion(([province, city, area]) => {
        if (this.alive && !this.isPlaced()) this.fill({ province, city, area });
      });
    };
    const found = (at: LocatedAddress) => {
      if (!(at.longitude > 0 && at.latitude > 0)) return usual();
      this.listed(at, (place) => {
        const { province, city, area } = place;
        if (!this.isPlaced()) this.fill(isOnRoad ? place : { province, city, area });
      });
    };
    if (isOnRoad || !this.storeId) AreaService.getCurrentAddress(found, usual);
  }

  /** A place with its region as the site names it. */
  private listed(at: LocatedAddress, take: (place: LocatedAddress) => void) {
    loadAreas((ok, areas) => {
      const [province, city, area] = asListed(ok ? areas.layers : [], [at.province, at.city, at.area]);
      if (this.alive) take({ ...at, province, city, area });
    });
  }

  private openMap = () => {
    const { latitude, longitude, address } = this.state.draft;
    PermissionManager.checkLocation(() =>
      pickPlace({ latitude, longitude, address }, (place) =>
        'address' in place ? this.listed(place, this.change) : this.change(place),
      ),
    );
  };

  private openRegions = () => {
    this.closePicker = pickRegion(toRegion(this.state.draft), ([province, city, area]) =>
      this.change({ province, city, area }),
    );
  };

  private openTags = () => {
    const { selectTagIds } = this.state.draft;
    openTagPicker({
      storeId: this.storeId,
      tagIds: selectTagIds,
      onSave: (ids, names) => this.change({ selectTagIds: ids, selectTagNames: names }),
    });
  };

  private classOf(chosen: number | undefined, { content: classes = [] }: Loaded<CustomerClass[]>): number {
    return chosen ?? (classes.findLast((one) => one.isDefault)?.id || 0);
  }

  /** Without its usual class a new customer would pay other prices. A lost reply is asked for once more, at 保存. */
  private isReading(): boolean {
    const lost = [this.types, this.levels].filter(({ fault }) => isLost(fault));
    if (!this.isAskedAgain) for (const classes of lost) classes.load();
    this.isAskedAgain ||= lost.length > 0;
    return [this.types, this.levels].some(({ content, fault }) => !content && !fault);
  }

  private send(ended: (ok: boolean) => void, success: string, audit?: Audit): void {
    const { draft } = this.state;
    const fault = faultOf(draft);
    if (fault) return void Toast.message(fault);
    if (!this.storeId && this.isReading()) return void Toast.message('正在查询客户类型和等级，请稍后再试', 2);
    const customer = {
      ...draft,
      id: this.storeId,
      typeId: this.classOf(draft.typeId, this.types),
      levelId: this.classOf(draft.levelId, this.levels),
    };
    const save = (done: Done<unknown>) => {
      const finish: typeof done = (...answer) => {
        ended(answer[0]);
        done(...answer);
      };
      const send = (answer: typeof done) => SupplierStoreService.saveStore({ ...customer, audit }, answer);
      if (this.storeId) return this.customer.write(send, finish, audit && { passed: audit.passed });
      const { userName, name, phone } = draft;
      // Another page may enter somebody else by this login: he is refused, not taken for this one.
      this.logins.add(`${userName} ${name} ${phone}`);
      this.added.write({ name, phone }, send, finish, JSON.stringify(draft));
    };
    this.commit(this.saving, save, { success });
  }

  private save = () => this.send(() => {}, `恭喜您，${this.storeId ? '编辑' : '新增'}客户成功！`);

  private audit = () =>
    openAuditSheet(this.verdict ?? { clerkId: this.state.draft.clerkId, reason: '' }, (verdict, close) => {
      this.verdict = verdict;
      this.send(close, '审核成功！', verdict);
    });

  private renderClass(
    title: string,
    key: 'typeId' | 'levelId' | 'tagId',
    asked: AskedBlock<CustomerClass[]>,
    own = '',
  ) {
    const id = key === 'tagId' ? this.state.draft.tagId : this.classOf(this.state.draft[key], asked);
    // If the classes could not be loaded, the customer's own one is shown all the same.
    const classes = asked.content?.length || !id ? (asked.content ?? []) : [{ id, name: own }];
    return (
      <ChoiceRow
        title={title}
        none="请选择"
        asked={asked}
        items={classes.map((one) => one.name)}
        index={classes.findIndex((one) => one.id === id)}
        onSelected={(at) => this.change({ [key]: classes[at]?.id ?? 0 })}
      />
    );
  }

  private renderSwitch(title: string, key: 'status' | 'invoice', isLast = false) {
    const set = (value: boolean) => this.change({ [key]: value });
    return (
      <ListRow
        title={title}
        bottomSeparator={isLast ? 'none' : 'indent'}
        detail={<SwitchBar aria-label={title} value={this.state.draft[key]} onValueChange={set} />}
      />
    );
  }

  override _render() {
    const { draft } = this.state;
    const isAudit = this.storeId > 0 && draft.passed === 0;
    const maySave = draft.passed === 1 && wholesale.canOperate(this.storeId ? 'KH_LB_XG' : 'KH_LB_TJ');
    const mayAudit = isAudit && wholesale.canOperate('KH_SH_M');
    const region = [draft.province, draft.city, draft.area].filter(Boolean).join(' ');
    const next = (field: keyof typeof this.fields) => ({
      returnKeyType: 'next' as const,
      onSubmitEditing: () => this.fields[field].current?.focus(),
    });
    return (
      <EditorFrame
        title={maySave ? '保存' : '审核'}
        running="正在保存..."
        saving={this.saving}
        save={maySave ? this.save : mayAudit ? this.audit : undefined}
      >
        <Card>
          <InputRow
            required
            title="客户名称"
            value={draft.name}
            placeholder="请输入客户名称"
            onChangeText={(name) => this.change({ name })}
            {...next('account')}
          />
          <InputRow
            required
            ref={this.fields.account}
            title="登录账号"
            value={draft.userName}
            placeholder="请输入登录账号"
            keyboardType="phone-pad"
            onChangeText={(userName) =>
              this.change({ userName, ...(!this.storeId && !this.phoneTyped && { phone: userName }) })
            }
            {...next('password')}
          />
          {maySave ? (
            <InputRow
              required={!this.storeId}
              ref={this.fields.password}
              title="登录密码"
              secureTextEntry
              autoComplete="new-password"
              value={draft.password}
              placeholder={this.storeId ? '不修改密码时，请勿输入' : '请输入登录密码'}
              onChangeText={(password) => this.change({ password })}
              {...next('contact')}
            />
          ) : null}
          {this.renderSwitch(`状${WIDE}态`, 'status', true)}
        </Card>
        <Card>
          {this.renderClass('客户类型', 'typeId', this.types, draft.typeName)}
          {this.renderClass('客户等级', 'levelId', this.levels, draft.levelName)}
          {isOn(wholesale.authorityConfig.function?.CustomTag)
            ? this.renderClass('客情预警分类', 'tagId', this.cares, draft.tagName)
            : null}
          <ListRow
            title="客户标签"
            detail={draft.selectTagNames.join(',')}
            placeholder="选择客户标签"
            bottomSeparator="none"
            onPress={this.openTags}
          />
        </Card>
        <Card>
          <ListRow
            title={`地${WIDE}区`}
            detail={
              <View style={styles.region}>
                <Touch reach={{ top: 12, bottom: 12 }} style={styles.names} onPress={this.openRegions}>
                  <Label type={region ? 'default' : 'lightgray'} align="right" text={region || '请选择省市区'} />
                </Touch>
                <Touch reach={12} accessibilityLabel="在地图上选择" onPress={this.openMap}>
                  <Icon icon="location" size={20} color={theme.textSecond} />
                </Touch>
              </View>
            }
          />
          <TextRow
            isLast
            title="详细地址"
            value={draft.address}
            placeholder="请输入详细地址"
            onChangeText={(address) => this.change({ address })}
          />
        </Card>
        <Card>
          <InputRow
            ref={this.fields.contact}
            title="联系人"
            value={draft.responsible}
            placeholder="请输入联系人"
            onChangeText={(responsible) => this.change({ responsible })}
            {...next('phone')}
          />
          <InputRow
            ref={this.fields.phone}
            title="联系电话"
            value={draft.phone}
            placeholder="请输入联系电话"
            keyboardType="phone-pad"
            returnKeyType="done"
            returnKeyLabel="保存"
            onChangeText={(phone) => {
              this.phoneTyped = true;
              this.change({ phone });
            }}
            onSubmitEditing={() => maySave && this.save()}
          />
          {this.renderSwitch('是否开票', 'invoice', !draft.expandName)}
          {draft.expandName ? <ListRow title="推荐人" detail={draft.expandName} bottomSeparator="none" /> : null}
        </Card>
      </EditorFrame>
    );
  }
}

const styles = StyleSheet.create({
  region: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  names: { flexShrink: 1 },
});
