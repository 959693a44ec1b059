import { ScrollView, StyleSheet } from 'react-native';
import { cancelDocument } from '@/components/stock/cancelDocument';
import { moveText } from '@/components/stock/ShippingRows';
import { StockFigures } from '@/components/stock/StockFigures';
import { StockGoodsRow } from '@/components/stock/StockGoods';
import { found, reading } from '@/core/answer';
import type { Pages } from '@/core/navigation/pages';
import { deUnicode, formatDateTime } from '@/core/utils/common';
import { getImageUrl } from '@/core/utils/images';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { StatusBand } from '@/kit/bars/StatusBand';
import { Card } from '@/kit/Card';
import { Fact, Facts } from '@/kit/lists/Facts';
import { pageStyles } from '@/kit/pageStyles';
import { sheetOnUse, theme } from '@/kit/theme';
import { specText } from '@/models/goods/specs';
import { BasePage, type PageProps } from '@/pages/BasePage';
import {
  type InventoryDetail,
  type InventoryHead,
  type InventoryItem,
  stockDocuments,
} from '@/services/stock/stockDocuments';
import { draftState, type StockWay } from './ways';

interface State {
  head?: InventoryHead;
  items: InventoryItem[];
}

/** One document that brought goods into a depot, or took them out; a draft can still change. */
export class StockDetail extends BasePage<State> {
  private id = Number(this.getNavigationParams<Pages['SupplierStorageDetail']>().inventoryId) || 0;
  private cancelling = this.writeAction();

  constructor(
    props: PageProps,
    private way: StockWay,
  ) {
    super(props);
    this.state = { pageTitle: `${way.word}单详情`, items: [] };
  }

  override _componentDidMount() {
    this.refresh();
  }

  override refresh = () =>
    this.load<InventoryDetail>(
      (done) =>
        stockDocuments.getInventoryDetail(
          this.id,
          reading(([document]) => document, found('', done)),
        ),
      (document) => this.setState({ head: document.Inventory?.[0], items: document.Items ?? [] }),
      (message) => message || `获取${this.way.word}单信息失败`,
    );

  private cancel = () =>
    this.cancelling.run((end) =>
      cancelDocument({
        send: (done) => stockDocuments.cancelInventory(this.id, done),
        end: (isChanged) => {
          end(false);
          if (!isChanged) return;
          this.refreshNavigation();
          this.refresh();
        },
        left: () => this.isOnTop() && this.goToBack(),
      }),
    );

  /** Saved anew, it looks another way here and in the list. */
  private modify = () =>
    this.way.openEditor({
      inventoryId: this.id,
      refresh: () => {
        this.refreshNavigation();
        if (this.alive) this.refresh();
      },
    });

  private renderItem = (item: InventoryItem, at: number) => {
    const { word } = this.way;
    const { PreStock = 0, Quantity = 0, AfterStock = 0 } = item;
    return (
      <StockGoodsRow
        key={`${item.GoodsId}_${at}`}
        pic={getImageUrl(item.DefaultPic)}
        name={deUnicode(item.Name)}
        spec={specText(deUnicode(item.SpecValue))}
      >
        <StockFigures
          figures={[
            ['商品条码', item.BarCode ?? null],
            [`${word}前数量`, PreStock],
            [`${word}数量`, Quantity],
            [`${word}后数量`, AfterStock],
          ]}
        />
      </StockGoodsRow>
    );
  };

  override _render() {
    const { word, place } = this.way;
    const { head, items } = this.state;
    if (!head) return null;
    const { ShipAddressProvince = '', ShipAddressCity = '', ShipAddressArea = '', ShipAddressDetail = '' } = head;
    const { state, tone } = draftState(head.IsDraft);
    return (
      <>
        <StatusBand tone={tone} text={state} />
        <ScrollView style={pageStyles.flex1} contentContainerStyle={styles.body}>
          <Card style={styles.facts}>
            <Facts>
              <Fact name={`${word}单号`} value={head.ODDNumber} />
              <Fact name={`${word}时间`} value={formatDateTime(head.AddTime)} />
              <Fact name={`${word}方式`} value={head.ModeName} />
              <Fact name="仓库名称" value={head.DepotName} />
              <Fact name="运送方式" value={moveText(head.MoveMode)} />
              <Fact name="经手人" value={head.Brokerage} />
              <Fact name="操作人" value={head.Operator} />
              <Fact
                wide
                name={place}
                value={ShipAddressProvince + ShipAddressCity + ShipAddressArea + ShipAddressDetail}
              />
              <Fact wide name="备注" value={head.Remark} />
            </Facts>
          </Card>
          <Card title={`${word}商品`}>{items.map(this.renderItem)}</Card>
        </ScrollView>
        {Number(head.IsDraft) === 1 ? (
          <FootBar>
            <Button size="lg" title="取消" disabled={this.cancelling.busy} onPress={this.cancel} />
            <Button size="lg" type="primary" title="修改" disabled={this.cancelling.busy} onPress={this.modify} />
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
