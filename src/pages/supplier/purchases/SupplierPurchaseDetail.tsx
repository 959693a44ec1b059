import { ScrollView, StyleSheet } from 'react-native';
import { cancelDocument } from '@/components/stock/cancelDocument';
import { moveText } from '@/components/stock/ShippingRows';
import { StockFigures } from '@/components/stock/StockFigures';
import { StockGoodsRow } from '@/components/stock/StockGoods';
import type { Done } from '@/core/answer';
import { NavigateHelper } from '@/core/navigation/navigate';
import type { Pages } from '@/core/navigation/pages';
import { deUnicode, formatDateTime } from '@/core/utils/common';
import { getImageUrl } from '@/core/utils/images';
import { num } from '@/core/utils/read';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { StatusBand } from '@/kit/bars/StatusBand';
import { Card } from '@/kit/Card';
import { Fact, Facts } from '@/kit/lists/Facts';
import { pageStyles } from '@/kit/pageStyles';
import { sheetOnUse, theme } from '@/kit/theme';
import { amountText } from '@/models/goods/prices';
import { specText } from '@/models/goods/specs';
import { BasePage, type PageProps } from '@/pages/BasePage';
import { type PurchaseDetail, type PurchaseItem, purchases } from '@/services/stock/purchases';
import { isOpen, purchaseTone } from './purchaseState';

/** One purchase from a vendor; until its goods have come it can change. */
export default class SupplierPurchaseDetail extends BasePage<{ purchase?: PurchaseDetail }> {
  private id = Number(this.getNavigationParams<Pages['SupplierPurchaseDetail']>().inventoryId) || 0;
  private acting = this.writeAction();

  constructor(props: PageProps) {
    super(props);
    this.state = { pageTitle: '采购入库单详情' };
  }

  override _componentDidMount() {
    this.refresh();
  }

  override refresh = () =>
    this.load<PurchaseDetail>(
      (done) => purchases.getPurchaseStorageDetail(this.id, done),
      (purchase) => this.setState({ purchase }),
      (message) => message || '获取采购入库单信息失败',
    );

  private end = (what: '取消' | '删除', send: (id: number, done: Done<unknown>) => void) => () =>
    this.acting.run((end) =>
      cancelDocument({
        what,
        send: (done) => send(this.id, done),
        end: (isChanged) => {
          end(isChanged);
          if (isChanged) this.refreshNavigation();
        },
        left: () => this.isOnTop() && this.goToBack(),
      }),
    );

  private modify = () =>
    NavigateHelper.navigate('SupplierPurchaseApply', {
      inventoryId: this.id,
      refresh: () => {
        this.refreshNavigation();
        if (this.alive) this.refresh();
      },
    });

  private renderGoods = (item: PurchaseItem, at: number) => (
    <StockGoodsRow
      key={`${item.GID}_${at}`}
      pic={getImageUrl(item.DefaultPic)}
      name={deUnicode(item.ProductName)}
      spec={specText(deUnicode(item.SpecValue))}
    >
      <StockFigures
        figures={[
          ['商品条码', item.BarCode ?? null],
          ['商品单价', amountText(item.Price)],
          ['采购数量', `${num(item.Qty)}${item.Unit ?? ''}`],
          ['金额', amountText(item.TotalMoney)],
          ['重量', `${num(item.Weight)}`],
          ['体积', `${num(item.Volume)}`],
        ]}
      />
    </StockGoodsRow>
  );

  override _render() {
    const { purchase } = this.state;
    if (!purchase) return null;
    const { ShipAddressProvince = '', ShipAddressCity = '', ShipAddressArea = '', ShipAddressDetail = '' } = purchase;
    const { Bills = [], EName } = purchase;
    const { busy } = this.acting;
    return (
      <>
        <StatusBand tone={purchaseTone(purchase)} text={purchase.BillStatus ?? ''} />
        <ScrollView style={pageStyles.flex1} contentContainerStyle={styles.body}>
          <Card style={styles.facts}>
            <Facts>
              <Fact name="入库单号" value={purchase.BillCode} />
              <Fact name="入库时间" value={formatDateTime(purchase.BillDate)} />
              <Fact name="入库方式" value="采购入库" />
              <Fact name="供应商名称" value={purchase.DName} />
              <Fact name="折扣率" value={num(Bills[0]?.Discount) || 1} />
              <Fact name="税率" value={num(Bills[0]?.Tax)} />
              <Fact name="仓库名称" value={purchase.SINName} />
              <Fact name="运送方式" value={moveText(purchase.MoveMode)} />
              <Fact name="经手人" value={EName} />
              <Fact name="操作人" value={EName} />
              <Fact
                wide
                name="发货地址"
                value={ShipAddressProvince + ShipAddressCity + ShipAddressArea + ShipAddressDetail}
              />
              <Fact wide name="备注" value={purchase.Remark} />
            </Facts>
          </Card>
          <Card title="商品清单">{Bills.map(this.renderGoods)}</Card>
        </ScrollView>
        {isOpen(purchase) ? (
          <FootBar>
            <Button
              size="lg"
              title="删除"
              disabled={busy}
              onPress={this.end('删除', purchases.deletePurchaseStorage)}
            />
            <Button
              size="lg"
              title="取消"
              disabled={busy}
              onPress={this.end('取消', purchases.cancelPurchaseStorage)}
            />
            <Button size="lg" type="primary" title="修改" disabled={busy} onPress={this.modify} />
          </FootBar>
        ) : null}
      </>
    );
  }
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    body: { padding: theme.cardGap, gap: theme.cardGap },
    facts: { paddingTop: theme.cardPadding },
  }),
);
