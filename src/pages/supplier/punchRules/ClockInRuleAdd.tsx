import { type Done, isLost } from '@/core/answer';
import { pushCommander } from '@/core/events';
import { deleting } from '@/core/flow/lookFirst';
import { NavigateHelper } from '@/core/navigation/navigate';
import { num } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { editedRecord } from '@/frame/editedRecord';
import { Button } from '@/kit/Button';
import { Card } from '@/kit/Card';
import { EditorFrame } from '@/kit/EditorFrame';
import { InputRow } from '@/kit/fields/InputRow';
import { ListRow } from '@/kit/lists/ListRow';
import { ask } from '@/kit/overlays/ask';
import { Toast } from '@/kit/overlays/Toast';
import type { ChosenStaff } from '@/models/office/chosenStaff';
import { daysOf, peopleText, type RuleSlot, slotText } from '@/models/office/rules';
import type { RuleDetail, RulePerson } from '@/services/office/punchRules';
import { SupplierWorkService } from '@/services/office/work';
import type { ClockInPositionListItem } from './routes';

interface Form {
  ruleName: string;
  ruleStaff: ChosenStaff[];
  ruleTime: RuleSlot[];
  rulePosition: ClockInPositionListItem[];
  ruleUser: ChosenStaff[];
}
type State = FrameState & Form;

const toPerson = ({ userid, Name = '', UserName }: RulePerson) => ({ Id: userid, Name, UserName });

const toForm = (detail: RuleDetail): Form => ({
  ruleName: detail.wxcheckinoption?.groupname ?? '',
  ruleStaff: (detail.punchstaff ?? []).map(toPerson),
  ruleUser: (detail.report ?? []).map(toPerson),
  ruleTime: (detail.clocktime ?? []).map(({ Id, Day, WorkTime = '', OffWorkTime = '' }) => ({
    id: Id,
    workDays: daysOf(Day),
    beginTime: WorkTime.slice(0, 5),
    endTime: OffWorkTime.slice(0, 5),
  })),
  rulePosition: (detail.punchposition ?? []).map((one) => ({
    id: one.MapId ?? '',
    name: one.LocationTitle ?? '',
    address: one.Address ?? '',
    location: `${one.Lng},${one.Lat}`,
    scopeValue: num(one.Distance),
  })),
});

const idsOf = (people: ChosenStaff[]) => people.map(({ Id }) => String(Id)).sort();

/** A rule by which staff punch: who, when, where, and who hears of it. */
export default class ClockInRuleAdd extends BasePage<State> {
  private ruleId = Number(this.getNavigationParams<'ClockInRuleAdd'>().ruleId) || 0;
  private writing = this.writeAction();

  private rule = editedRecord<RuleDetail, Form>({
    ...this.pageHooks,
    name: `punch rule ${this.ruleId}`,
    read: (done) => SupplierWorkService.getClockInRuleDetail(this.ruleId, done),
    opened: this.ruleId > 0 ? undefined : {},
    toForm,
    form: () => this.state,
    fill: (part) => this.setState(part as Form),
    written: ({ ruleName, ruleStaff, ruleUser, ruleTime, rulePosition }) => ({
      ruleName,
      ruleStaff: idsOf(ruleStaff),
      ruleUser: idsOf(ruleUser),
      ruleTime: ruleTime.map(slotText),
      rulePosition: rulePosition.map(({ location, scopeValue }) => [location, scopeValue]),
    }),
    added: this.ruleId <= 0 && {
      newest: (done) => SupplierWorkService.getClockInRuleList({}, done),
      read: ({ Id }, done) => SupplierWorkService.getClockInRuleDetail(Id, done),
      by: ['ruleName', 'ruleStaff'],
    },
  });

  override state: State = {
    pageTitle: this.ruleId > 0 ? '编辑规则' : '添加规则',
    ruleName: '',
    ruleStaff: [],
    ruleTime: [],
    rulePosition: [],
    ruleUser: [],
  };

  override refresh() {
    if (this.ruleId <= 0) return;
    this.load(this.rule.read, (form) => this.setState(form));
  }

  protected override isUnsent() {
    return this.rule.isChanged();
  }

  private get missing(): string {
    const { ruleName, ruleStaff, ruleTime, rulePosition, ruleUser } = this.state;
    if (!ruleName) return '请输入规则名称';
    if (!ruleStaff.length) return '请选择打卡人员';
    if (!ruleTime.length) return '请设置打卡时间';
    if (!rulePosition.length) return '请设置打卡位置';
    return ruleUser.length ? '' : '请选择汇报对象';
  }

  private onSave = () => {
    if (this.missing) return void Toast.message(this.missing);
    const { ruleName, ruleStaff, ruleTime, rulePosition, ruleUser } = this.state;
    const rule = { ruleId: this.ruleId, ruleName, ruleStaff, ruleTime, rulePosition, ruleUser };
    const send = (done: Done<unknown>) => SupplierWorkService.addClockInRule(rule, done);
    this.change((done) => this.rule.write(send, done), this.ruleId > 0 ? '修改成功！' : '添加成功！');
  };

  private remove = () => {
    const send = deleting(
      (done) => SupplierWorkService.deleteClockInRule(this.ruleId, done),
      (done, refusal) =>
        SupplierWorkService.getClockInRuleDetail(this.ruleId, (ok, why) =>
          done(true, !ok && isLost(refusal) && !isLost(why)),
        ),
    );
    this.change(send, '删除成功！', '删除失败');
  };

  /** Whoever shows the rule reads it anew, also after a failure: without a reply it may have changed. */
  private change(send: (done: Done<unknown>) => void, success: string, failure?: string) {
    const changed = (done: Done<unknown>) =>
      send((...answer) => {
        pushCommander('global_clockinrule_update');
        done(...answer);
      });
    this.commit(this.writing, changed, { success, failure, next: () => this.later(() => this.goToBack(), 2000) });
  }

  private onDelete = () =>
    ask({
      title: '您确定要删除此规则吗？',
      buttons: [{ text: '取消' }, { text: '确认', main: true, press: this.remove }],
    });

  override _render() {
    const { ruleId } = this;
    const { ruleName, ruleStaff, ruleTime, rulePosition, ruleUser } = this.state;
    return (
      <EditorFrame
        title="保存规则"
        running="正在保存..."
        saving={this.writing}
        save={this.onSave}
        side={
          ruleId > 0 ? <Button size="lg" title="删除规则" disabled={this.writing.busy} onPress={this.onDelete} /> : null
        }
      >
        <Card>
          <InputRow
            required
            title="规则名称"
            maxLength={30}
            value={ruleName}
            placeholder="输入规则名称"
            onChangeText={(text) => this.setState({ ruleName: text })}
          />
          <ListRow
            required
            title="打卡人员"
            placeholder="选择打卡人员"
            detail={peopleText(ruleStaff)}
            onPress={() =>
              NavigateHelper.navigate('ClockInUserList', {
                ruleId,
                selectedList: ruleStaff,
                callback: (list) => this.setState({ ruleStaff: list }),
              })
            }
          />
          <ListRow
            required
            title="打卡时间"
            placeholder="设置打卡时间"
            detail={ruleTime.map(slotText).join('、')}
            onPress={() =>
              NavigateHelper.navigate('ClockInTimeList', {
                selectedList: ruleTime,
                callback: (list) => this.setState({ ruleTime: list }),
              })
            }
          />
          <ListRow
            required
            title="打卡位置"
            placeholder="设置打卡位置"
            detail={rulePosition.map((one) => one.name).join('、')}
            onPress={() =>
              NavigateHelper.navigate('ClockInPositionList', {
                selectedList: rulePosition,
                callback: (list) => this.setState({ rulePosition: list }),
              })
            }
          />
          <ListRow
            required
            title="汇报对象"
            placeholder="选择汇报对象"
            bottomSeparator="none"
            detail={peopleText(ruleUser)}
            onPress={() =>
              NavigateHelper.navigate('ApprovalManagerList', {
                pageTitle: '汇报人列表',
                isDisableMe: false,
                ruleId,
                selectedList: ruleUser,
                callback: (list) => this.setState({ ruleUser: list }),
              })
            }
          />
        </Card>
      </EditorFrame>
    );
  }
}
