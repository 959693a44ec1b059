import { StyleSheet, Text, View } from 'react-native';
import { Button, Overlay, Toast } from '@/components';
import { theme } from '@/components/theme';
import { Card } from '../Card';

function sheet(side: 'bottom' | 'right', modal = false) {
  const key = Overlay.show(
    <Overlay.PullView side={side} modal={modal}>
      <View style={styles.sheet}>
        <Text style={styles.text}>{side === 'bottom' ? '从底部滑入' : '从右侧滑入'}</Text>
        <Button type="primary" size="lg" title="关闭" onPress={() => Overlay.hide(key)} />
      </View>
    </Overlay.PullView>,
  );
}

export function Messages() {
  return (
    <>
      <Card title="提示" row>
        <Button title="文字" onPress={() => Toast.message('保存成功')} />
        <Button title="成功" onPress={() => Toast.success('订单已提交')} />
        <Button title="失败" onPress={() => Toast.error('操作失败，网络繁忙！请稍后重试。')} />
        <Button title="微笑" onPress={() => Toast.smile('欢迎回来')} />
        <Button title="难过" onPress={() => Toast.sad('没有找到商品')} />
        <Button title="说明" onPress={() => Toast.info('库存每小时更新一次')} />
        <Button title="禁止" onPress={() => Toast.stop('没有操作权限')} />
      </Card>
      <Card title="弹层" row>
        <Button title="底部弹层" onPress={() => sheet('bottom')} />
        <Button title="右侧弹层" onPress={() => sheet('right')} />
        <Button title="只能由按钮关闭" onPress={() => sheet('bottom', true)} />
      </Card>
    </>
  );
}

const styles = StyleSheet.create({
  sheet: { padding: 20, paddingTop: 28, gap: 24 },
  text: { color: theme.textColor, fontSize: theme.labelFontSizeLG, textAlign: 'center' },
});
