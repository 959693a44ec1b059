import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/kit/Button';
import { Label } from '@/kit/Label';
import { Confirm } from '@/kit/overlays/Confirm';
import { Overlay } from '@/kit/overlays/Overlay';
import { overlayStyles } from '@/kit/overlays/overlayStyles';
import { Toast } from '@/kit/overlays/Toast';
import { Card } from '../Card';

function sheet(side: 'bottom' | 'right', modal = false) {
  const key = Overlay.show(
    <Overlay.PullView name="示例" side={side} modal={modal}>
      <View style={styles.sheet}>
        <Label size="lg" align="center" text={side === 'bottom' ? '从底部滑入' : '从右侧滑入'} />
        <Button type="primary" size="lg" title="关闭" onPress={() => Overlay.hide(key)} />
      </View>
    </Overlay.PullView>,
  );
}

function ask() {
  const key = Confirm.show({
    title: '提示',
    description: '确定要删除选中的 3 件商品吗？',
    button: [
      { text: '取消', stays: true, onPress: () => Confirm.hide(key) },
      {
        text: '确定',
        type: 'sure',
        onPress: () => {
          Confirm.hide(key);
          Toast.success('已删除');
        },
      },
    ],
  });
}

function menu(anchor: View | null) {
  anchor?.measureInWindow((x, y, width, height) => {
    Overlay.show(
      <Overlay.PopoverView
        fromBounds={{ x, y, width, height }}
        direction="down"
        align="start"
        popoverStyle={overlayStyles.copyPopover}
      >
        <Label type="white" align="center" style={overlayStyles.copyItem} text="复制名称" />
        <Label style={[overlayStyles.copyItem, overlayStyles.copyItemLast]} text="复制商品链接" />
      </Overlay.PopoverView>,
    );
  });
}

export function Messages() {
  const anchor = useRef<View>(null);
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
        <Button title="确认框" onPress={ask} />
        <View ref={anchor}>
          <Button title="气泡菜单" onPress={() => menu(anchor.current)} />
        </View>
      </Card>
    </>
  );
}

const styles = StyleSheet.create({ sheet: { padding: 20, paddingTop: 28, gap: 24 } });
