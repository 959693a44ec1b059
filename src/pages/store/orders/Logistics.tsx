import { ScrollView, StyleSheet, View } from 'react-native';
import { BasePage, type PageProps } from '@/frame/BasePage';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Placeholder } from '@/kit/lists/Placeholder';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { copyText } from '@/platform/clipboard';
import { type ExpressTrace, OrderService } from '@/services/orders/order';

interface State {
  mobile: string;
  expressName: string;
  expressNumber: string;
  /** None until the courier has answered. */
  traces: ExpressTrace[];
  failure: string;
}

/** Where a parcel is, and where it has been. */
export default class Logistics extends BasePage<State> {
  constructor(props: PageProps) {
    super(props);
    const { mobile = '', name = '', number = '' } = this.getNavigationParams<Record<string, string>>();
    this.state = {
      pageTitle: '物流跟踪',
      mobile,
      expressName: name,
      expressNumber: number,
      traces: [],
      failure: '',
    };
  }

  override refresh() {
    const { mobile, expressName: name, expressNumber: number } = this.state;
    this.setState({ failure: '' });
    OrderService.getOrderExpress(
      { mobile, name, number },
      this.latest('traces', (ok, answer) => this.setState({ traces: ok ? answer : [], failure: ok ? '' : answer })),
    );
  }

  onCopyPress = async () => {
    if (await copyText(this.state.expressNumber)) Toast.success('复制成功！');
    else Toast.error('复制失败');
  };

  private renderTrace = ({ AcceptStation, AcceptTime }: ExpressTrace, at: number) => {
    const isLast = at === this.state.traces.length - 1;
    return (
      <View key={at} style={styles.trace}>
        <View style={styles.rail}>
          <View style={[styles.dot, at === 0 && styles.newestDot]} />
          {isLast ? null : <View style={styles.line} />}
        </View>
        <View style={[pageStyles.flex1, !isLast && styles.apart]}>
          <Label type={at === 0 ? 'success' : 'gray'} bold={at === 0} text={AcceptStation} />
          <Label type="lightgray" size="xs" number style={styles.time} text={AcceptTime} />
        </View>
      </View>
    );
  };

  override _render() {
    const { expressName, expressNumber, traces, failure } = this.state;
    return (
      <ScrollView contentContainerStyle={pageStyles.cards}>
        <View style={styles.card}>
          <Label style={pageStyles.shrink}>快递公司：{expressName}</Label>
          <View style={styles.number}>
            <Label selectable number style={pageStyles.shrink}>
              快递单号：{expressNumber}
            </Label>
            <Touch onPress={this.onCopyPress} aria-label="复制快递单号" style={styles.copy}>
              <Icon icon="icon_copy" size={18} color={theme.linkColor} />
            </Touch>
          </View>
        </View>
        {traces.length ? (
          <View style={styles.card}>{traces.map(this.renderTrace)}</View>
        ) : (
          <Placeholder state={failure ? 'failed' : 'loading'} text={failure} again={() => this.refresh()} />
        )}
      </ScrollView>
    );
  }
}

const styles = StyleSheet.create({
  card: { padding: theme.cardPadding, borderRadius: theme.cardRadius, backgroundColor: theme.cardColor },
  number: { flexDirection: 'row', alignItems: 'center', marginVertical: -6 },
  copy: { width: theme.touchSize, height: theme.touchSize, alignItems: 'center', justifyContent: 'center' },
  trace: { flexDirection: 'row', gap: 12 },
  rail: { width: 14, alignItems: 'center', paddingTop: 4 },
  dot: { width: 8, height: 8, marginVertical: 3, borderRadius: 4, backgroundColor: theme.textDisabled },
  newestDot: { width: 14, height: 14, marginVertical: 0, borderRadius: 7, backgroundColor: theme.successColor },
  line: { flex: 1, width: 1, marginBottom: -4, backgroundColor: theme.hairlineColor },
  apart: { paddingBottom: 18 },
  time: { marginTop: 2 },
});
