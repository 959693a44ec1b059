import type { Done } from '@/core/answer';
import { pushCommander } from '@/core/events';
import { differsIn, sharedRecord } from '@/core/flow/sharedRecord';
import { sendOnce } from '@/core/flow/write';
import { asStored, storePictures } from '@/core/http/upload';
import { NavigateHelper } from '@/core/navigation/navigate';
import type { SelectImage } from '@/core/utils/fileUtils';
import { getImageUrl } from '@/core/utils/images';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { Card } from '@/kit/Card';
import { EditorFrame } from '@/kit/EditorFrame';
import { CheckBox } from '@/kit/fields/CheckBox';
import { TextRow } from '@/kit/fields/InputRow';
import { ListRow } from '@/kit/lists/ListRow';
import { ask } from '@/kit/overlays/ask';
import { Toast } from '@/kit/overlays/Toast';
import { UploadImager } from '@/kit/pictures/UploadImager';
import { MOST_PICTURES } from '@/models/feed/pictures';
import type { ChosenStaff } from '@/models/office/chosenStaff';
import { peopleText } from '@/models/office/rules';
import { plainLines } from '@/models/office/texts';
import type { ReportInput, TodayReport } from '@/services/office/reports';
import { SupplierWorkService } from '@/services/office/work';

interface State extends FrameState {
  content: string;
  plan: string;
  other: string;
  managers: ChosenStaff[];
  isWorkMoment: boolean;
}

const TEXTS = [
  ['content', '今日工作', 'SubmitContent'],
  ['plan', '明日计划', 'PlanContent'],
  ['other', '其他事项', 'OtherContent'],
] as const;
const LONGEST = 800;

const split = (joined: string | undefined) => (joined ?? '').split(',').filter(Boolean);
/** Kept texts bear U+007F where a line ends. */
const read = (text: string | undefined) => plainLines(text?.replaceAll('\x7f', '<br />'));

function receiversOf({ RecordUserId, Name }: TodayReport): ChosenStaff[] {
  const names = (Name ?? '').split(',');
  return split(RecordUserId).map((Id, at) => ({ Id, Name: names[at] ?? '' }));
}

const idsOf = (people: ReportInput['managerIds']) => people.map(String).sort().join();

/** Whether the server keeps the very report that was sent. */
function isKept(kept: TodayReport, sent: ReportInput): boolean {
  return (
    TEXTS.every(([, , name]) => read(kept[name]) === sent[name]) &&
    (kept.WorkMoment !== 0) === (sent.WorkMoment === 1) &&
    idsOf(split(kept.RecordUserId)) === idsOf(sent.managerIds) &&
    split(kept.FileUrl).join() === sent.imgs.join()
  );
}

/** The user's report of today: there is one a day, which can be written on. */
export default class ReportAdd extends BasePage<State> {
  override state: State = {
    pageTitle: '日报',
    content: '',
    plan: '',
    other: '',
    managers: [],
    isWorkMoment: true,
  };
  protected override shape = 'form' as const;
  /** Today's report as the page knows it; nothing: there is none yet. */
  private kept?: TodayReport;
  private today = sharedRecord<TodayReport | undefined>({
    name: 'report',
    read: (done) => SupplierWorkService.getReportTodayRecord(done),
    isChanged: differsIn(
      (it) => it && JSON.stringify([TEXTS.map(([, , name]) => it[name]), it.RecordUserId, it.FileUrl]),
    ),
    renew: (report, isChanged) => isChanged && report && this.alive && this.compare(report),
  });
  private images: SelectImage[] = [];
  private saving = this.writeAction();
  private generating = this.writeAction();

  override _componentDidMount() {
    this.refresh();
    // What stands here after midnight is a report of the new day, and leaves that of the day before as it is.
    this.onNewDay(() => {
      this.kept = undefined;
    });
  }

  /** Nothing can be written before it is known whether today has a report. */
  override refresh() {
    this.load(this.today.read, (report) => report && this.takeOver(report));
  }

  protected override isUnsent() {
    const { kept } = this;
    const texts = TEXTS.some(([field, , name]) => this.state[field] !== read(kept?.[name]));
    const receivers = idsOf(this.state.managers.map(({ Id }) => Id)) !== idsOf(split(kept?.RecordUserId));
    const pictures = this.images.map(({ imageUrl }) => imageUrl).join() !== split(kept?.FileUrl).join();
    const moment = this.state.isWorkMoment !== (kept?.WorkMoment !== 0);
    return texts || receivers || pictures || moment;
  }

  private takeOver(report: TodayReport) {
    this.kept = report;
    this.images = split(report.FileUrl).map((path, at) => ({
      imageUri: getImageUrl(path, 200, 200),
      imageUrl: path,
      idKey: `exist${at}`,
      exist: true,
    }));
    this.setState({
      content: read(report.SubmitContent),
      plan: read(report.PlanContent),
      other: read(report.OtherContent),
      managers: receiversOf(report),
      isWorkMoment: report.WorkMoment !== 0,
    });
  }

  private generate = () =>
    sendOnce(this.generating, SupplierWorkService.autoTodayReport, {
      // Who has closed the page has no text.
      success: () => (this.alive ? '生成成功！' : ''),
      failure: '生成失败，请稍后再试',
      again: true,
      over: (ok, answer) =>
        ok && this.setState(({ content }) => ({ content: (content && `${content}\n`) + plainLines(answer) })),
    });

  private chooseManagers = () =>
    NavigateHelper.navigate('ApprovalManagerList', {
      pageTitle: '汇报人列表',
      selectedList: this.state.managers,
      callback: (managers) => this.setState({ managers }),
    });

  private onSave = () => {
    const { content, plan, other, managers, isWorkMoment } = this.state;
    if (!content) return Toast.message('请输入今日工作！');
    if (!managers.length) return Toast.message('请选择汇报对象！');
    const save = (done: Done<unknown>) =>
      storePictures(this.images, (ok, stored) => {
        if (!ok) return done(false, stored);
        this.images = asStored(this.images, stored);
        const { kept: shown } = this;
        const report = {
          Id: shown?.Id ?? 0,
          WorkMoment: isWorkMoment ? (1 as const) : (0 as const),
          SubmitContent: content,
          PlanContent: plan,
          OtherContent: other,
          managerIds: managers.map(({ Id }) => Id),
          imgs: stored.map(({ path }) => path),
        };
        const send = shown ? SupplierWorkService.updateTodayReport : SupplierWorkService.addTodayReport;
        const isDone = (now: TodayReport | undefined) => !!now && isKept(now, report);
        this.today.write({ shown, send: (sent) => send(report, sent), isDone }, (...answer) => {
          if (answer[0]) pushCommander('global_report_add', report);
          done(...answer);
        });
      });
    this.commit(this.saving, save, {
      success: '保存成功！',
      failure: '',
      next: () => this.later(() => this.goToBack(), 2000),
    });
  };

  /** Another device has written today's report: what stands here replaces it only if that is wanted. */
  private compare(report: TodayReport) {
    this.kept = report;
    ask({
      title: '今日日报已在别处提交',
      buttons: [{ text: '查看已提交的', main: true, press: () => this.takeOver(report) }, { text: '保留此处内容' }],
    });
  }

  override _render() {
    const { managers, isWorkMoment } = this.state;
    return (
      <EditorFrame
        title="提交"
        running="提交中..."
        saving={this.saving}
        save={this.onSave}
        side={
          <Button
            size="lg"
            type="secondary"
            title="自动生成日报"
            disabled={this.generating.running || this.saving.busy}
            onPress={this.generate}
          />
        }
      >
        <Card>
          {TEXTS.map(([field, title], at) => (
            <TextRow
              key={field}
              title={title}
              required={at === 0}
              isLast={at === TEXTS.length - 1}
              maxLength={LONGEST}
              placeholder={`请输入${title}（${LONGEST}字以内）`}
              value={this.state[field]}
              onChangeText={(text) => this.setState({ [field]: text } as Pick<State, typeof field>)}
            />
          ))}
        </Card>
        <Card title="附件" inside>
          <UploadImager
            maxCount={MOST_PICTURES}
            selectImages={this.images}
            idKey="report"
            buttonText="添加图片"
            onChooseImageCompleted={(images) => {
              this.images = images;
              this.redraw();
            }}
          />
        </Card>
        <Card>
          <ListRow
            required
            title="汇报给"
            detail={peopleText(managers)}
            placeholder="选择汇报对象"
            onPress={this.chooseManagers}
          />
          <ListRow
            title="同步到工作圈"
            bottomSeparator="none"
            detail={
              <CheckBox
                aria-label="同步到工作圈"
                checked={isWorkMoment}
                onChange={(checked) => this.setState({ isWorkMoment: checked })}
              />
            }
          />
        </Card>
      </EditorFrame>
    );
  }
}
