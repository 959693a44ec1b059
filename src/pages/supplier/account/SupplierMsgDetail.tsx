import { ScrollView, StyleSheet, View } from 'react-native';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';

/** How one notice of the supplier looks. */
export default class SupplierMsgDetail extends BasePage {
  override state: FrameState = { pageTitle: '消息详情' };

  override _render() {
    return (
      <View style={styles.page}>
        <View style={styles.head}>
          <Label size="xl" bold role="heading" text="预存款账户变动通知" />
          <Label type="lightgray" size="xs" number text="2026-12-01 10:00:00" />
        </View>
        <ScrollView style={pageStyles.flex1} contentContainerStyle={styles.body}>
          <Label selectable text="您的预存款账户发生变动，充值金额500.00元，请登录管理中心查看预存款明细。" />
        </ScrollView>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: theme.cardColor },
  head: { gap: 6, padding: 16, paddingBottom: 14 },
  body: { paddingHorizontal: 16 },
});
