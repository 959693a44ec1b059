import { StyleSheet, View } from 'react-native';
import { TitleBar } from '@/kit/bars/TitleBar';
import { Icon } from '@/kit/Icon';
import { IconTable, type TableIcon } from '@/kit/iconTable';
import { Label } from '@/kit/Label';
import { Toast } from '@/kit/overlays/Toast';
import { Card } from '../Card';

const names = Object.keys(IconTable) as TableIcon[];

export function Icons() {
  return (
    <>
      <Card flush>
        <TitleBar title="购物车" rightTxt="管理" pressLeft={() => Toast.message('返回')} />
        <View style={styles.gap} />
        <TitleBar
          title="一个很长很长的页面标题放不下的时候"
          rightIcon="add"
          rightMenu={[
            { icon: 'scan', text: '扫一扫', pressMenu: () => Toast.message('扫一扫') },
            { icon: 'icon_msg', text: '消息中心' },
          ]}
        />
      </Card>
      <Card title="图标">
        <View style={styles.grid}>
          {names.map((name) => (
            <View key={name} style={styles.cell}>
              <Icon icon={name} size={name === 'lingqu' ? 40 : 24} />
              <Label size="xxs" type="gray" text={name} style={styles.name} />
            </View>
          ))}
        </View>
      </Card>
    </>
  );
}

const styles = StyleSheet.create({
  gap: { height: 8 },
  grid: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 12 },
  cell: { width: '20%', alignItems: 'center', gap: 4 },
  name: { maxWidth: '100%' },
});
