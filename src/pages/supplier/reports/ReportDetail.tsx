import { ScrollView, StyleSheet, View } from 'react-native';
import { Face } from '@/components/account/Face';
import { openWriting } from '@/components/feed/ReplyView';
import { saying } from '@/components/feed/saying';
import { reading } from '@/core/answer';
import { GlobalContext } from '@/core/GlobalContext';
import { stampDate } from '@/core/utils/dates';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { UnderHead } from '@/kit/bars/UnderHead';
import { Card } from '@/kit/Card';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { plainLines } from '@/models/office/texts';
import { mayBeOwn } from '@/services/identity';
import type { ReportDetail as Report, ReportComment } from '@/services/office/reports';
import { SupplierWorkService } from '@/services/office/work';

interface State extends FrameState {
  report?: Report;
  reportComments: ReportComment[];
}

/** One daily report with what colleagues say about it; opening it marks it as read. */
export default class ReportDetail extends BasePage<State> {
  override state: State = { pageTitle: '日报', reportComments: [] };
  private reportId = Number(this.getNavigationParams<'ReportDetail'>().id) || 0;

  /** The list beneath marks what has been read. */
  override _componentWillUnmount() {
    this.refreshNavigation();
  }

  override refresh() {
    this.load<Report>(
      (done) => SupplierWorkService.getReportDetail(this.reportId, done),
      (report) => {
        this.setState({ report });
        SupplierWorkService.updateReadStatus(this.reportId);
        GlobalContext.getApprovalNewMessage(({ RecordId }) => (RecordId === this.reportId ? { RecordId } : {}));
        this.loadComments();
      },
    );
  }

  private loadComments = () =>
    SupplierWorkService.getReportComment(
      this.reportId,
      this.latest('comments', (ok, answer) => {
        if (ok) this.setState({ reportComments: answer });
        else Toast.outdated(answer);
      }),
    );

  private say = saying<unknown>({
    name: `report ${this.reportId}`,
    send: (text, done) => SupplierWorkService.addReportComment(this.reportId, text, done),
    find: (isIt, done) => {
      const isOwn = ({ UserName, Content, CommentsTime }: ReportComment) =>
        mayBeOwn(UserName) && isIt(plainLines(Content), CommentsTime);
      SupplierWorkService.getReportComment(
        this.reportId,
        reading((comments) => comments.some(isOwn) || null, done),
      );
    },
  });

  /** Its writer may have changed it meanwhile. */
  private write = () => openWriting({ button: '发送', send: this.say, saved: this.refresh, renew: this.refresh });

  private renderReport({ Record = {}, Receivers = [], Files = [] }: Report) {
    const texts = [
      ['今日工作', plainLines(Record.SubmitContent)],
      ['明日计划', plainLines(Record.PlanContent)],
      ['其他', plainLines(Record.OtherContent)],
      ['附件', Files.length || ''],
    ] as const;
    return (
      <Card inside>
        <View style={styles.texts}>
          {texts.map(([title, text]) => (
            <View key={title} style={styles.text}>
              <Label type="gray" size="sm" text={title} />
              <Label selectable text={text || '无'} />
            </View>
          ))}
          <View style={styles.receivers}>
            <Label type="gray" size="sm" text="已汇报给：" />
            {Receivers.map(({ UserName, IsRead }, at) => (
              <View key={at} style={styles.receiver}>
                <Label size="sm" text={UserName} />
                {IsRead === 1 ? (
                  <View accessible role="img" aria-label="已读">
                    <Icon icon="icon_dagou" size={14} color={theme.successColor} />
                  </View>
                ) : null}
              </View>
            ))}
          </View>
        </View>
      </Card>
    );
  }

  override _render() {
    const { report, reportComments } = this.state;
    if (!report) return null;
    const { Face: face, UserName, SubmitTime } = report.Record ?? {};
    return (
      <View style={pageStyles.flex1}>
        <View style={styles.head}>
          <Face path={face} size={50} />
          <View style={pageStyles.flex1}>
            <Label type="white" size="xl" bold text={`${UserName || 'XXX'}的日报`} />
            <Label type="white" size="sm" number text={stampDate(SubmitTime, 'yyyy-MM-dd')} />
          </View>
        </View>
        <ScrollView style={pageStyles.flex1} contentContainerStyle={pageStyles.cards}>
          <UnderHead>{this.renderReport(report)}</UnderHead>
          {reportComments.length ? (
            <Card title={`评论 ${reportComments.length}`}>
              {reportComments.map(({ Icon: path, UserName: name, CommentsTime, Content }, at) => (
                <View key={at} style={styles.comment}>
                  <Face path={path} size={40} />
                  <View style={styles.text}>
                    <View style={styles.line}>
                      <Label type="gray" size="sm" text={name} />
                      <Label type="lightgray" size="xs" number text={stampDate(CommentsTime, 'yyyy-MM-dd HH:mm')} />
                    </View>
                    <Label text={plainLines(Content)} />
                  </View>
                </View>
              ))}
            </Card>
          ) : null}
        </ScrollView>
        <View style={[pageStyles.footer, styles.foot]}>
          <Touch onPress={this.write} style={styles.say}>
            <Label type="gray" size="sm" text="写评论" />
          </Touch>
        </View>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    paddingHorizontal: 16,
    paddingBottom: 14,
    backgroundColor: theme.primaryColor,
  },
  texts: { gap: 14 },
  text: { flexShrink: 1, gap: 4 },
  receivers: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 10, rowGap: 4 },
  receiver: { flexDirection: 'row', alignItems: 'center', gap: 3 },
  comment: { flexDirection: 'row', gap: 10, padding: theme.cardPadding },
  line: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  foot: { paddingHorizontal: 16 },
  say: {
    flex: 1,
    height: 38,
    justifyContent: 'center',
    paddingHorizontal: 16,
    borderRadius: 19,
    backgroundColor: theme.groundColor,
  },
});
