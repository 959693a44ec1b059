import type { ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { RetreatBand } from '@/components/returns/RetreatRecord';
import { type Done, NO_REPLY_TEXT } from '@/core/answer';
import { Setting } from '@/core/site/settings';
import { FootBar } from '@/kit/bars/FootBar';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import type { RetreatDetail } from '@/services/returns/documents';
import { RetreatService } from '@/services/returns/retreat';
import { BasePage, type FrameState, type PageProps } from './BasePage';

interface State extends FrameState {
  record?: RetreatDetail;
}

/** A page about one return: it reads the document and takes one step on it at a time. */
export class RetreatPage extends BasePage<State> {
  protected oddNumber = String(this.getNavigationParams<{ oddNumber: string }>().oddNumber ?? '');
  protected acting = this.writeAction();
  /** Of the sheet in which a step is prepared. */
  protected closeSheet = () => {};

  constructor(props: PageProps) {
    super(props);
    this.state = { pageTitle: '退换货详情' };
  }

  // ---- points to override

  /** The document has come, or has come anew. */
  protected taken(_record: RetreatDetail): void {}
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
  }

  override _componentWillUnmount() {
    this.closeSheet();
  }

  override refresh() {
    this.load<RetreatDetail>(
      (done) =>
        Setting.Wholesale.loadConfig(() =>
          RetreatService.getDetail(this.oddNumber, (...answer) => {
            this.acting.reset();
            done(...answer);
          }),
        ),
      (record) => {
        // What was prepared for another state no longer fits.
        if (record.Retreat.Status !== this.state.record?.Retreat.Status) this.closeSheet();
        this.setState({ record });
        this.taken(record);
      },
    );
  }

  /** Without an answer a step may have been taken all the same: the document tells. */
  protected step = (
    send: (done: Done<unknown>) => void,
    mayHaveBegun = (message: string): boolean => message === NO_REPLY_TEXT,
  ) =>
    this.acting.run((end) =>
      send((ok, answer) => {
        const hasChanged = ok || mayHaveBegun(answer);
        end(hasChanged);
        if (!hasChanged) return;
        this.refreshNavigation();
        if (this.alive) this.refresh();
      }),
    );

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
