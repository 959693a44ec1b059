import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Badge } from '@/kit/Badge';
import { Button } from '@/kit/Button';
import { Select } from '@/kit/fields/Select';
import { Wheel } from '@/kit/fields/Wheel';
import { Label } from '@/kit/Label';
import { AlertSelected } from '@/kit/overlays/AlertSelected';
import { Toast } from '@/kit/overlays/Toast';
import { TransformView } from '@/kit/pictures/TransformView';
import { theme } from '@/kit/theme';
import { Card } from '../Card';

const units = ['瓶', '半箱 (8瓶)', '整箱 (15瓶)'];
const years = Array.from({ length: 58 }, (_, at) => `${1970 + at}年`);
const months = Array.from({ length: 12 }, (_, at) => `${at + 1}月`);
const maps = ['高德地图', '百度地图', '腾讯地图', '浏览器'];

export function Choices() {
  const sheet = useRef<AlertSelected>(null);
  const [unit, setUnit] = useState('');
  const [year, setYear] = useState(55);
  const [month, setMonth] = useState(11);
  return (
    <>
      <Card title="选择">
        <Select items={units} value={unit} pickerTitle="多单位" onSelected={setUnit} />
        <Select items={units} value={unit} pickerTitle="弹出选择" pickerType="popover" onSelected={setUnit} />
        <Select items={units} value="不可修改" disabled />
        <Button
          title="选择导航方式"
          onPress={() =>
            sheet.current?.show('请选择导航方式', maps, theme.textColor, (index) => Toast.message(maps[index]))
          }
        />
        <AlertSelected ref={sheet} />
      </Card>
      <Card title={`滚轮：${years[year]}${months[month]}`}>
        <View style={styles.wheels}>
          <Wheel label="年" items={years} index={year} onChange={setYear} />
          <Wheel label="月" items={months} index={month} onChange={setMonth} />
        </View>
      </Card>
      <Card title="角标" row>
        <Badge count={3} />
        <Badge count={12} />
        <Badge count={128} />
        <Badge count={128} maxCount={99999} />
        <Badge type="dot" />
        <Badge type="square" count="赠品" />
        <Badge type="market" count="满减" />
      </Card>
      <Card title="双击或双指放大">
        <TransformView style={styles.zoom}>
          <View style={styles.picture}>
            <Label type="accent" size="lg" text="商品大图" />
          </View>
        </TransformView>
      </Card>
    </>
  );
}

const styles = StyleSheet.create({
  wheels: { flexDirection: 'row' },
  zoom: { height: 120, borderRadius: 8 },
  picture: { height: 120, alignItems: 'center', justifyContent: 'center', backgroundColor: theme.primaryTint },
});
