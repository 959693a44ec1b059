import { useState } from 'react';
import { Button } from '@/kit/Button';
import { CheckBox } from '@/kit/fields/CheckBox';
import { Input } from '@/kit/fields/Input';
import { ListRow } from '@/kit/lists/ListRow';
import { Card } from '../Card';

const types = ['primary', 'secondary', 'default', 'defgray', 'gray', 'danger', 'link'] as const;

export function Basics() {
  const [checked, setChecked] = useState(true);
  return (
    <>
      <Card title="按钮" row>
        {types.map((type) => (
          <Button key={type} type={type} title={type} />
        ))}
      </Card>
      <Card title="大小、描边与停用" row>
        <Button type="primary" size="lg" title="提交订单" />
        <Button type="primary" size="md" title="去结算" />
        <Button type="primary" size="sm" title="去凑单" />
        <Button type="secondary" title="加入购物车" />
        <Button type="defgray" title="取消订单" />
        <Button type="primary" disabled title="已售罄" />
      </Card>
      <Card title="勾选框" row>
        <CheckBox title="全选" checked={checked} onChange={setChecked} />
        <CheckBox title="记住密码" />
        <CheckBox title="大号" size="lg" checked />
        <CheckBox title="停用" disabled />
        <CheckBox title="停用已选" disabled checked />
      </Card>
      <Card title="输入框">
        <Input placeholder="请输入收货人姓名" />
        <Input aria-label="小号" size="sm" defaultValue="小号输入框" />
        <Input aria-label="大号" size="lg" defaultValue="大号输入框" />
        <Input aria-label="只读" editable={false} value="只读内容" />
      </Card>
      <Card flush>
        <ListRow title="支付方式" detail="在线支付" onPress={() => {}} />
        <ListRow title="送货日期" detail="12月24日 (周四)" onPress={() => {}} />
        <ListRow title="送货上门" accessory="check" />
        <ListRow title="收货地址" titlePlace="top" detail="浙江省杭州市余杭区五常大道 168 号 1 幢底商" />
        <ListRow title="运费" detail="¥13.00" bottomSeparator="none" />
      </Card>
    </>
  );
}
