import { ScrollView, StyleSheet, View } from 'react-native';
import { FuncSec } from '@/components/site/FuncSec';
import { GlobalContext } from '@/core/GlobalContext';
import type { FrameState } from '@/frame/BasePage';
import { BasePage } from '@/frame/BasePage';
import { Badge } from '@/kit/Badge';
import { UnderHead } from '@/kit/bars/UnderHead';
import { Card } from '@/kit/Card';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import type { ApprovalCounts, ApprovalTemplate } from '@/services/office/approvals';
import { SupplierWorkService } from '@/services/office/work';
import { type ApplyMenuEntry, applyMenu } from './kinds';

interface State extends FrameState {
  showNumber?: ApprovalCounts;
  funcDatas: readonly ApplyMenuEntry[];
}

/** 请假 is there unless the server takes it away, the others only where it names them. */
const switched = (menu: readonly ApplyMenuEntry[], templates: readonly ApprovalTemplate[]) =>
  templates.length
    ? menu.map((entry) => {
        const template = templates.find(({ TemplateName }) => TemplateName === entry.title);
        return { ...entry, show: template ? Number(template.Status) === 1 : entry.title === '请假' };
      })
    : menu;

const counts = [
  ['launch', '发起'],
  ['cc', '抄送'],
  ['reviewer', '待审批'],
] as const;

/** What waits for whom, and the forms for new requests. */
export default class ApprovalHome extends BasePage<State> {
  override state: State = { pageTitle: '审批', funcDatas: applyMenu };

  override _componentDidMount() {
    GlobalContext.getApprovalNewMessage(({ approvID, ccId }) => ({ approvID, ccId }));
    SupplierWorkService.getApprovalShowNumber(
      this.latest('counts', (ok, showNumber) => ok && this.setState({ showNumber })),
    );
    SupplierWorkService.getApprovalMenus(
      this.latest('menus', (ok, templates) => ok && this.setState({ funcDatas: switched(applyMenu, templates) })),
    );
  }

  override _render() {
    const { showNumber, funcDatas } = this.state;
    return (
      <ScrollView style={pageStyles.flex1} contentContainerStyle={pageStyles.cards}>
        <UnderHead>
          <Card>
            <View style={styles.counts}>
              {counts.map(([field, caption]) => (
                <View key={field} style={styles.count}>
                  <View>
                    <Label size="xl" bold number text={showNumber ? showNumber[field] || 0 : '-'} />
                    {field === 'reviewer' && Number(showNumber?.reviewer) > 0 ? (
                      <Badge type="dot" style={styles.dot} />
                    ) : null}
                  </View>
                  <Label type="gray" size="sm" text={caption} />
                </View>
              ))}
            </View>
          </Card>
        </UnderHead>
        <FuncSec title="移动办公" columns={4} itemSource={funcDatas} />
      </ScrollView>
    );
  }
}

const styles = StyleSheet.create({
  counts: { flexDirection: 'row', paddingVertical: 14 },
  count: { flex: 1, alignItems: 'center', gap: 4 },
  dot: { position: 'absolute', top: 0, right: -10 },
});
