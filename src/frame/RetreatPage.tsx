import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { RetreatBand } from '@/components/returns/RetreatRecord';
import { type Done, isLost } from '@/core/answer';
import { pushCommander } from '@/core/events';
import { reporting } from '@/core/feedback';
import { CHANGED_TEXT } from '@/core/flow/sharedRecord';
import { FootBar } from '@/kit/bars/FootBar';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import { ScrollView } from '@/platform/scroll';
import type { RetreatDetail } from '@/services/returns/documents';
import { RetreatService } from '@/services/returns/retreat';
import { BasePage, type FrameState } from './BasePage';

interface State extends FrameState {
  record?: RetreatDetail;
}

/** A page about one return: it reads the document and takes one step on it at a time. */
export class RetreatPage extends BasePage<State> {
  protected oddNumber = String(this.getNavigationParams<{ oddNumber: string }>().oddNumber ?? '');
  protected acting = this.writeAction();
  /** The last step, until the document has told what became of it: the state from which it was sent, and its answer. */
  private sent?: { from?: number; answer: unknown; ends: boolean };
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
    this.read();
  }

  private read(then?: (status: number) => void) {
    this.load<RetreatDetail>(
      (done) =>
        this.withSettings(() =>
          RetreatService.getDetail(this.oddNumber, (...answer) => {
            if (!this.acting.running) this.acting.reset();
            done(...answer);
            // Also when it could not be read: the buttons are free again.
            this.setState({});
          }),
        ),
      (record) => {
        const { Status } = record.Retreat;
        // What was prepared for another state no longer fits.
        if (Status !== this.state.record?.Retreat.Status) this.closeSheet();
        if (this.sent && isLost(this.sent.answer) && this.sent.from !== Status) {
          // Refused by one and let through by another: that was a colleague.
          if (Status < 0 === this.sent.ends) Toast.success('操作成功');
          else Toast.message(CHANGED_TEXT);
        }
        this.sent = undefined;
        this.setState({ record });
        then?.(Status);
      },
    );
  }

  /**
   * However a step ends, the document tells how far it has come, and is read before another one is sent. `ends`: nothing
   * follows it, since the return was refused or given up.
   */
  protected step = (send: (done: Done<string>) => void, ends = false): void => {
    const from = this.state.record?.Retreat.Status;
    if (this.sent) return this.read((status) => status === from && this.step(send, ends));
    this.acting.run((end) =>
      send(
        reporting((ok, answer) => {
          // Who thinks better of it has sent nothing.
          if (!ok && !answer) return end(false);
          end(true);
          this.sent = { from, answer, ends };
          pushCommander('refresh_order_count');
          this.refreshAll();
        }),
      ),
    );
  };

  override _render() {
    const { record } = this.state;
    if (!record) return null;
    const steps = this.renderSteps(record);
    return (
      <>
        {this.renderBand(record)}
        <ScrollView style={pageStyles.flex1} contentContainerStyle={styles.body}>
          {this.renderRecord(record)}
        </ScrollView>
        {steps.length ? <FootBar>{steps}</FootBar> : null}
      </>
    );
  }
}

const styles = StyleSheet.create({ body: { padding: theme.cardGap, gap: theme.cardGap } });
