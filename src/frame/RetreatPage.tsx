import type { ReactNode } from 'react';
import { RetreatBand } from '@/components/returns/RetreatRecord';
import type { Done } from '@/core/answer';
import { pushCommander } from '@/core/events';
import { differsIn, sharedRecord } from '@/core/flow/sharedRecord';
import { FootBar } from '@/kit/bars/FootBar';
import { pageStyles } from '@/kit/pageStyles';
import { RetreatState } from '@/models/returns/retreat';
import { ScrollView } from '@/platform/scroll';
import { askFirst, CANCELLING } from '@/services/refusals';
import type { RetreatDetail } from '@/services/returns/documents';
import { RetreatService } from '@/services/returns/retreat';
import { BasePage, type FrameState } from './BasePage';

interface State extends FrameState {
  record?: RetreatDetail;
}

/** The page of one return. It loads the document and runs one action on it at a time. */
export class RetreatPage extends BasePage<State> {
  protected oddNumber = String(this.getNavigationParams<{ oddNumber: string }>().oddNumber ?? '');
  protected acting = this.writeAction();
  private document = sharedRecord<RetreatDetail>({
    name: `return ${this.oddNumber}`,
    read: (done) => RetreatService.getDetail(this.oddNumber, done),
    isChanged: differsIn(({ Retreat }) => Retreat.Status),
    renew: (record) => this.alive && this.take(record),
  });
  /** Closes the open sheet of an action. */
  protected closeSheet = () => {};

  override state: State = { pageTitle: '退换货详情' };

  // ---- points to override

  protected renderRecord(_record: RetreatDetail): ReactNode {
    return null;
  }
  protected renderBand({ Retreat: retreat }: RetreatDetail): ReactNode {
    return <RetreatBand retreat={retreat} />;
  }
  /** The buttons at the foot. Without any, there is no foot. */
  protected renderSteps(_record: RetreatDetail): ReactNode[] {
    return [];
  }

  override _componentDidMount() {
    this.refresh();
    this.keepFresh();
  }

  override _componentWillUnmount() {
    this.closeSheet();
  }

  override refresh() {
    this.load<RetreatDetail>((done) => this.withSettings(() => this.document.read(done)), this.take);
  }

  private take = (record: RetreatDetail) => {
    const { Id, Status } = record.Retreat;
    if (!this.state.record) pushCommander('document_read', { Id, OddNumber: this.oddNumber, Status });
    // The status has changed: an open sheet was meant for the old one.
    if (Status !== this.state.record?.Retreat.Status) this.closeSheet();
    this.setState({ record });
  };

  /** Whether the new status is the result of this action, and not of a colleague's. */
  protected isDone({ Retreat: { Status } }: RetreatDetail, end?: number): boolean {
    // E.g. refused here, but approved or cancelled now: that was somebody else.
    return end === undefined ? Status >= 0 : Status === end;
  }

  /** `end`: the final status after this action, such as refused or cancelled. */
  protected step = (send: (done: Done<string>) => void, end?: number, shown = this.state.record): void => {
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

  /** Shows the question at once, before the return is loaded: after that the user may be on another page. */
  protected askFirst(text: string, send: (done: Done<string>) => void, end?: number): void {
    // The answer is not meant for what the page has read since.
    const { record } = this.state;
    const buttons = end === RetreatState.cancelled ? CANCELLING : undefined;
    askFirst(
      '温馨提示',
      text,
      () => this.step(send, end, record),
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
