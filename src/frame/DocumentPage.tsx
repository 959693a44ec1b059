import { StyleSheet } from 'react-native';
import { cancelDocument } from '@/components/stock/cancelDocument';
import { StockFigures, type StockFiguresProps } from '@/components/stock/StockFigures';
import { StockGoodsRow } from '@/components/stock/StockGoods';
import type { Done } from '@/core/answer';
import { differsIn, sharedRecord } from '@/core/flow/sharedRecord';
import { getImageUrl } from '@/core/utils/images';
import { deUnicode } from '@/core/utils/text';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { StatusBand, type StatusTone } from '@/kit/bars/StatusBand';
import { Card } from '@/kit/Card';
import { Fact, Facts } from '@/kit/lists/Facts';
import { LongRows } from '@/kit/lists/LongRows';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import { specText } from '@/models/goods/specs';
import { ScrollView } from '@/platform/scroll';
import type { DocumentWay } from '@/services/stock/stockDocuments';
import { BasePage, type FrameState, type PageProps } from './BasePage';

/** What the page of a document shows. */
export interface DocumentRecord {
  state: string;
  tone: StatusTone;
  /** True while the document can still change. */
  isOpen: boolean;
  facts: readonly [name: string, value?: string | number][];
  /** Where the goods come from or go to: the title, and the record with the address. */
  place: string;
  way: DocumentWay;
  /** "入库商品". */
  title: string;
  goods: readonly { pic?: string; name?: string; spec?: string; figures: StockFiguresProps['figures'] }[];
  /** What people have written into it: the stock in the depot changes by itself. */
  written: unknown;
}

/** How documents of one kind are loaded and cancelled. */
export interface DocumentKind {
  /** "入库单". */
  name: string;
  /** Shown if the server gives no reason. */
  failure: string;
  ask: (id: number, done: Done<DocumentRecord>) => void;
  ends: readonly { what: '取消' | '删除'; send: (id: number, done: Done<unknown>) => void }[];
  openEditor: (of: { inventoryId: number; refresh: () => void }) => void;
}

interface State extends FrameState {
  record?: DocumentRecord;
}

/** The page of one stock document. Until it is posted, it can be changed or cancelled. */
export class DocumentPage extends BasePage<State> {
  private id = Number(this.getNavigationParams<{ inventoryId: number }>().inventoryId) || 0;
  private acting = this.writeAction();

  constructor(
    props: PageProps,
    private kind: DocumentKind,
  ) {
    super(props);
    this.state = { pageTitle: `${kind.name}详情` };
  }

  override _componentDidMount() {
    this.refresh();
    this.onWake();
  }

  override refresh() {
    this.load<DocumentRecord>(
      (done) => this.kind.ask(this.id, done),
      (record) => this.setState({ record }),
      (message) => message || this.kind.failure,
    );
  }

  override readAgain() {
    this.refresh();
  }

  private giveUp = ({ what, send }: DocumentKind['ends'][number]) => {
    const { record: shown } = this.state;
    if (!shown) return;
    // A colleague may have changed it, or its goods may have come.
    const document = sharedRecord<DocumentRecord>({
      name: `${this.kind.name} ${this.id}`,
      read: (done) => this.kind.ask(this.id, done),
      isChanged: differsIn(({ written }) => JSON.stringify(written)),
    });
    const give = (done: Done<unknown>) =>
      document.write({ shown, send: (sent) => send(this.id, sent), wanted: what }, done);
    this.commit(this.acting, (end) => cancelDocument({ what, send: give, end }), {
      isTold: true,
      next: () => this.later(() => this.goToBack(), 2000),
    });
  };

  /** After it was edited, this page and the list load again. */
  private modify = () => this.kind.openEditor({ inventoryId: this.id, refresh: this.refreshAll });

  override _render() {
    const { record } = this.state;
    if (!record) return null;
    const { state, tone, isOpen, facts, place, way, title, goods } = record;
    const { ShipAddressProvince = '', ShipAddressCity = '', ShipAddressArea = '', ShipAddressDetail = '' } = way;
    const { busy } = this.acting;
    return (
      <>
        <StatusBand tone={tone} text={state} />
        <ScrollView style={pageStyles.flex1} contentContainerStyle={pageStyles.cards}>
          <Card style={styles.facts}>
            <Facts>
              {facts.map(([name, value]) => (
                <Fact key={name} name={name} value={value} />
              ))}
              <Fact
                wide
                name={place}
                value={ShipAddressProvince + ShipAddressCity + ShipAddressArea + ShipAddressDetail}
              />
              <Fact wide name="备注" value={way.Remark} />
            </Facts>
          </Card>
          <Card title={title}>
            <LongRows
              rows={goods}
              draw={({ pic, name, spec, figures }) => (
                <StockGoodsRow pic={getImageUrl(pic)} name={deUnicode(name)} spec={specText(deUnicode(spec))}>
                  <StockFigures figures={figures} />
                </StockGoodsRow>
              )}
            />
          </Card>
        </ScrollView>
        {isOpen ? (
          <FootBar>
            {this.kind.ends.map((one) => (
              <Button key={one.what} size="lg" title={one.what} disabled={busy} onPress={() => this.giveUp(one)} />
            ))}
            <Button size="lg" type="primary" title="修改" disabled={busy} onPress={this.modify} />
          </FootBar>
        ) : null}
      </>
    );
  }
}

const styles = StyleSheet.create({ facts: { paddingTop: theme.cardPadding } });
