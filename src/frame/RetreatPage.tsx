import type { ReactNode } from 'react';
import { RetreatBand } from '@/components/returns/RetreatRecord';
import type { Done } from '@/core/answer';
import { pushCommander } from '@/core/events';
import { differsIn, sharedRecord } from '@/core/flow/sharedRecord';
import { FootBar } from '@/kit/bars/FootBar';
import { pageStyles } from '@/kit/pageStyles';
import { ScrollView } from '@/platform/scroll';
import { askFirst, CANCELLING } from '@/services/refusals';
import type { RetreatDetail } from '@/services/returns/documents';
import { RetreatService } from '@/services/returns/retreat';
import { BasePage, type FrameState } from './BasePage';

/** The state of a return that its store has given up. */
export const CANCELLED = -20;

interface State extends FrameState {
  record?: RetreatDetail;
}

/** A page about one return: it reads the document and takes one step on it at a time. */
export class RetreatPage extends BasePage<State> {
  protected oddNumber = String(this.getNavigationParams<{ oddNumber: string }>().oddNumber ?? '');
  protected acting = this.writeAction();
  private document = sharedRecord<RetreatDetail>({
    name: `return ${this.oddNumber}`,
    read: (done) => RetreatService.getDetail(this.oddNumber, done),
    isChanged: differsIn(({ Retreat }) => Retreat.Status),
    renew: (record) => this.alive && this.take(record),
  });
  /** Of the sheet in which a step is prepared. */
  protected closeSheet = () => {};

  override state: State = { pageTitle: '退换货详情' };

  // ---- points to override

  protected renderRecord(_record: RetreatDetail): ReactNode {
    return null;
  }
  protected renderBand({ Retreat: retreat }: RetreatDetail): ReactNode {
    return <RetreatBand retreat={retreat} />;
  }
  /** What can be done now; nothing: there is no foot. */
  protected renderSteps(_record: RetreatDetail): ReactNode[] {
    return [];
  }

  override _componentDidMount() {
    this.refresh();
    // The same return may have gone on in another page above.
    this.onReturn();
  }

  override _componentWillUnmount() {
    this.closeSheet();
  }

  override refresh() {
    this.load<RetreatDetail>((done) => this.withSettings(() => this.document.read(done)), this.take);
  }

  private take = (record: RetreatDetail) => {
    // What was prepared for another state no longer fits.
    if (record.Retreat.Status !== this.state.record?.Retreat.Status) this.closeSheet();
    this.setState({ record });
  };

  /** Whether a return that has moved on bears the step that was taken here. */
  protected isDone({ Retreat: { Status } }: RetreatDetail, end?: number): boolean {
    // Refused by one and let through, or given up, by another: that was somebody else.
    return end === undefined ? Status >= 0 : Status === end;
  }

  /** `end`: the state in which the return stays from then on, refused or given up. */
  protected step = (send: (done: Done<string>) => void, end?: number): void => {
    const { record: shown } = this.state;
    if (!shown) return;
    const isDone = (record: RetreatDetail) => this.isDone(record, end);
    const write = (done: Done<unknown>) =>
      this.document.write({ shown, send, isDone }, (...answer) => {
        pushCommander('refresh_order_count');
        if (answer[0]) this.closeSheet();
        done(...answer);
      });
    this.commit(this.acting, write, {
      success: (said) => (typeof said === 'string' ? said : '操作成功'),
      failure: '',
      stays: true,
    });
  };

  /** Asks at once, not when the return has been read: by then the user may look at another one. */
  protected askFirst(text: string, send: (done: Done<string>) => void, end?: number): void {
    const buttons = end === CANCELLED ? CANCELLING : undefined;
    askFirst(
      '温馨提示',
      text,
      () => this.step(send, end),
      () => {},
      buttons,
    );
  }

  override _render() {
    const { record } = this.state;
    if (!record) return null;
    const steps = this.renderSteps(record);
    return (
      <>
        {this.renderBand(record)}
        <ScrollView style={pageStyles.flex1} contentContainerStyle={pageStyles.cards}>
          {this.renderRecord(record)}
        </ScrollView>
        {steps.length ? <FootBar>{steps}</FootBar> : null}
      </>
    );
  }
}
