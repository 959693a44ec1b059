import { ScrollView, StyleSheet, View } from 'react-native';
import { Price } from '@/components/goods/Price';
import { GoodsPicture } from '@/components/goods/parts';
import { isLost, reasonOf } from '@/core/answer';
import { user } from '@/core/context/account';
import { flags } from '@/core/context/flags';
import { wholesale } from '@/core/context/wholesale';
import { pushCommander } from '@/core/events';
import { sendOnce } from '@/core/flow/write';
import { GlobalContext } from '@/core/GlobalContext';
import { askLogin } from '@/core/navigation/navigate';
import { formatDateTime } from '@/core/utils/dates';
import { getImageUrl } from '@/core/utils/images';
import { formatFloat } from '@/core/utils/numbers';
import { isOff } from '@/core/utils/read';
import { Button } from '@/kit/Button';
import { Card } from '@/kit/Card';
import { CheckBox } from '@/kit/fields/CheckBox';
import { Select } from '@/kit/fields/Select';
import { Stepper } from '@/kit/fields/Stepper';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Placeholder } from '@/kit/lists/Placeholder';
import { Toast } from '@/kit/overlays/Toast';
import { Part } from '@/kit/Part';
import { pageStyles } from '@/kit/pageStyles';
import { enlarged, lineAbove, sheetOnUse, theme } from '@/kit/theme';
import { CartDiscount } from '@/models/cart/records';
import { AuthorizeService } from '@/services/account/authorize';
import { type PackageDetail, PackedSaleService } from '@/services/cart/packageSale';
import { ProductService } from '@/services/goods/product';
import { joinPackage } from './packageJoining';
import { isFixed, type PackageLine, packageFault, packageLines, packageTotals, withVariant } from './packageLines';

/** Names a package, and the customer for whom staff order it. */
export interface PackageRecord {
  Id?: number;
  BuyerId?: number;
}

interface PackageSalePanelProps {
  record: PackageRecord;
  /** Staff have put the package into a customer's cart. */
  onJoined?: () => void;
  /** The only package of the page can't be shown. */
  leave?: () => void;
}

interface State {
  info?: PackageDetail;
  lines: PackageLine[];
  sets: number;
  failure: string;
}

const MINUTES = 'yyyy-MM-dd HH:mm';

/** A package whose goods the buyer ticks, and how many sets of it. */
export class PackageSalePanel extends Part<PackageSalePanelProps, State> {
  override state: State = { lines: [], sets: 0, failure: '' };
  private joining = this.writeAction();
  private showsImage = !user.isSupplier() || !isOff(AuthorizeService.getManagerRetailIsShowImage() as boolean);

  override componentDidMount() {
    this.load();
  }

  override componentDidUpdate({ record }: PackageSalePanelProps) {
    const { Id, BuyerId } = this.props.record;
    if (Id !== record.Id || BuyerId !== record.BuyerId) this.load();
  }

  private load = () => {
    const { Id: packageId = 0, BuyerId: buyerId } = this.props.record;
    this.setState({ info: undefined, lines: [], sets: 0, failure: packageId > 0 ? '' : '没有可购买的套餐' });
    if (packageId <= 0) return;
    const loaded = this.latest<PackageDetail | null>('package', (ok, info) => {
      if (ok && info) return this.setState({ info, lines: packageLines(info) });
      const failure = (!ok && reasonOf(info)) || '套餐加载失败';
      this.setState({ failure });
      // After a lost reply the user can try again. If there is no such package, the page closes.
      if (!isLost(failure)) setTimeout(() => this.alive && this.state.failure && this.props.leave?.(), 2000);
    });
    PackedSaleService.getPackageDetail({ packageId, buyerId }, loaded);
  };

  private change = (change: (line: PackageLine, at: number) => PackageLine) =>
    this.setState(({ lines }) => ({ lines: lines.map(change) }));

  private isAllowed(): boolean {
    const { info = {}, lines, sets } = this.state;
    const fault = packageFault(info, lines, sets);
    if (fault) Toast.message(fault);
    return !fault;
  }

  private join = () => {
    if (!this.isAllowed()) return;
    const { record, onJoined } = this.props;
    const { CartName } = wholesale.coreConfig;
    const { lines, sets } = this.state;
    const goodsIds = lines.filter(({ checked }) => checked).map(({ GoodsId }) => GoodsId);
    const added = {
      packageId: record.Id ?? 0,
      buyerId: record.BuyerId,
      packageNum: sets,
      goodsIds: goodsIds.join(','),
    };
    sendOnce(this.joining, (done) => joinPackage(added, done), {
      failure: `加入${CartName}失败！`,
      over: (ok, _) => {
        // Without a reply it may lie in the cart too.
        pushCommander('refresh_cart_product');
        if (!ok) return;
        // The button waits until the message has gone: a second press before that is meant for the same sets.
        Toast.success(`加入${CartName}成功！`, 2, () => {
          this.joining.reset();
          this.redraw();
        });
        if (user.isStore()) GlobalContext.refreshCartCount(user.fkId);
        else if (this.alive) onJoined?.();
      },
    });
  };

  private buy = () => {
    const { info, lines, sets } = this.state;
    if (!info || !this.isAllowed()) return;
    const goods = lines
      .filter(({ checked }) => checked)
      .map((line) => ({
        fkFlag: info.Proprietor,
        fkId: info.ProprietorId,
        goodsId: line.GoodsId,
        productId: line.ProductId,
        cartCount: line.Quantity,
        specValue: line.SpecValue,
        translated: line.Translated || 1,
        auxUnit: line.Unit,
        discountType: CartDiscount.Package as const,
        discountId: this.props.record.Id,
        multiple: sets,
      }));
    ProductService.onceBuy(2, goods, { quantityDigits: wholesale.coreConfig.QuantityDigits });
  };

  private renderLine = (line: PackageLine, at: number) => {
    const { PriceDigits, QuantityDigits } = wholesale.coreConfig;
    const specs = line.variants.map(({ SpecValue }) => SpecValue ?? '');
    const tick = (checked: boolean) => this.change((one, place) => (place === at ? { ...one, checked } : one));
    return (
      <View key={`${at} ${line.ProductId}`} style={styles.line}>
        <CheckBox
          aria-label={line.productName}
          checked={line.checked}
          disabled={!!this.state.info && isFixed(this.state.info)}
          onChange={tick}
        />
        {this.showsImage ? <GoodsPicture source={getImageUrl(line.DefaultPic, 400, 400)} size={70} /> : null}
        <View style={styles.details}>
          <Label numberOfLines={2} text={line.productName} />
          {specs.length > 1 ? (
            <Select
              value={line.SpecValue}
              items={specs}
              pickerTitle="选择购买规格"
              placeholder="请选择购买规格"
              onSelected={(_, chosen) =>
                this.change((one, place) => (place === at ? withVariant(one, one.variants[chosen]) : one))
              }
            />
          ) : (
            <Label type="gray" size="sm" text={line.SpecValue || '无'} />
          )}
          <View style={styles.price}>
            <Price price={line.PackedSalePrice} unit={line.Unit || '件'} priceDigits={PriceDigits} />
            <Label type="gray" size="sm" number>
              x{formatFloat(line.Quantity * (this.state.sets || 1), QuantityDigits)}
            </Label>
          </View>
        </View>
      </View>
    );
  };

  private renderFoot(info: PackageDetail) {
    const { lines, sets } = this.state;
    const { PriceDigits: priceDigits, QuantityDigits, CartName } = wholesale.coreConfig;
    const { amount, normal, variants, quantity } = packageTotals(lines, sets);
    return (
      <View style={[pageStyles.footerOrder, styles.foot]}>
        <View style={styles.row}>
          {isFixed(info) ? null : (
            <CheckBox
              title="全选"
              checked={lines.every(({ checked }) => checked)}
              onChange={(checked) => this.change((line) => ({ ...line, checked }))}
            />
          )}
          <View style={styles.total}>
            <Price price={amount} priceDigits={priceDigits} size="xl" />
            {normal > amount ? <Price disabled price={normal} priceDigits={priceDigits} /> : null}
          </View>
          <Stepper
            value={sets}
            max={(info.RestrictNum || info.Num) ?? 0}
            unit="套"
            onChange={({ value }) => this.setState({ sets: value })}
            style={styles.middle}
          />
        </View>
        <View style={styles.row}>
          <Label type="gray" size="sm" number style={styles.counts}>
            {variants}种商品,总数{formatFloat(quantity, QuantityDigits)}
          </Label>
          <View style={styles.buttons}>
            {flags.isLogin ? (
              <>
                <Button
                  size="lg"
                  type={user.isStore() ? 'secondary' : 'primary'}
                  title={`加入${CartName}`}
                  disabled={this.joining.busy}
                  onPress={this.join}
                />
                {user.isStore() ? <Button size="lg" type="primary" title="立即购买" onPress={this.buy} /> : null}
              </>
            ) : (
              <Button size="lg" type="primary" title="登录购买" onPress={askLogin} />
            )}
          </View>
        </View>
      </View>
    );
  }

  override render() {
    const { info, lines, failure } = this.state;
    if (!info) {
      const again = this.props.record.Id ? this.load : undefined;
      return failure ? <Placeholder state="failed" text={failure} again={again} /> : <Placeholder state="loading" />;
    }
    const [from, to] = [info.StartTime, info.EndTime].map((time) => formatDateTime(time, MINUTES));
    return (
      <View style={pageStyles.flex1}>
        <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={pageStyles.cards}>
          <Card inside>
            <Label size="lg" bold text={info.Name} />
            <View style={styles.period}>
              <Icon icon="time" size={14} color={theme.textSecond} />
              <Label type="gray" size="xs" number text={`${from}至${to} 结束`} />
            </View>
          </Card>
          <Card title="套餐商品">{lines.map(this.renderLine)}</Card>
        </ScrollView>
        {this.renderFoot(info)}
      </View>
    );
  }
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    period: { flexDirection: 'row', alignItems: 'center', gap: 4, marginTop: 6 },
    line: { ...lineAbove, flexDirection: 'row', alignItems: 'center', gap: 10, padding: theme.cardPadding },
    details: { flex: 1, minWidth: 0, gap: 4 },
    price: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
    foot: { paddingTop: 4, paddingHorizontal: theme.cardPadding },
    row: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      columnGap: 10,
      rowGap: 4,
      alignContent: 'center',
      minHeight: 48,
      paddingVertical: 4,
    },
    counts: { flex: 1, minWidth: 80 * enlarged() },
    buttons: { flexDirection: 'row', gap: 10, marginLeft: 'auto' },
    middle: { alignSelf: 'center' },
    total: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: 6 },
  }),
);
