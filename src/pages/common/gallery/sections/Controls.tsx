import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { flags } from '@/core/context/flags';
import { CountDownTimer } from '@/kit/bars/CountDownTimer';
import { Progress } from '@/kit/bars/Progress';
import { SwitchBar } from '@/kit/bars/SwitchBar';
import { AInput } from '@/kit/fields/AInput';
import { ChoseItem } from '@/kit/fields/ChoseItem';
import { CustomInput } from '@/kit/fields/CustomInput';
import { DateSelect } from '@/kit/fields/DateSelect';
import { Radio } from '@/kit/fields/Radio';
import { Search } from '@/kit/fields/Search';
import { Stepper, type StepperProps } from '@/kit/fields/Stepper';
import { SwitchBtn } from '@/kit/fields/SwitchBtn';
import { TextArea } from '@/kit/fields/TextArea';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { Imager } from '@/kit/pictures/Imager';
import { theme } from '@/kit/theme';
import { Card } from '../Card';

const types = ['default', 'danger', 'success', 'warning', 'gray', 'lightgray', 'link'] as const;
const sizes = ['xl', 'lg', 'md', 'sm', 'xs'] as const;

function Quantity({ name, ...props }: StepperProps & { name: string }) {
  const [value, setValue] = useState(props.value ?? 0);
  return (
    <ListRow
      title={name}
      detail={<Stepper {...props} value={value} onChange={(report) => setValue(report.value)} />}
      bottomSeparator="indent"
    />
  );
}

export function Steppers() {
  const [loggedIn, setLoggedIn] = useState(flags.isLogin);
  const login = (on: boolean) => {
    flags.isLogin = on;
    setLoggedIn(on);
  };
  return (
    <Card flush title="数量">
      <ListRow title="已登录" detail={<SwitchBar aria-label="已登录" value={loggedIn} onValueChange={login} />} />
      <Quantity name="不限" value={10} />
      <Quantity name="5件起订，库存20" min={5} max={20} />
      <Quantity name="3的倍数，最多20" multipleBuy={3} max={20} value={5} unit="盒" />
      <Quantity name="两位小数" quantityDigits={2} value={12.5} unit="斤" />
      <Quantity name="稍后上报" isSetTimeout value={12000} />
      <Quantity name="停用" disabled value={3} />
    </Card>
  );
}

export function Forms() {
  const [note, setNote] = useState('请尽量上午送到');
  const [pay, setPay] = useState<string | number>(1);
  const [unit, setUnit] = useState(0);
  const [day, setDay] = useState('');
  const code = useRef<AInput>(null);
  return (
    <>
      <Card title="文字" row>
        {types.map((type) => (
          <Label key={type} type={type} text={type} />
        ))}
        {sizes.map((size) => (
          <Label key={size} size={size} text={`${size} 百川食品`} />
        ))}
      </Card>
      <Card title="搜索与备注">
        <Search placeholder="商品名称、条码" onPress={(text) => Toast.message(`搜索 ${text}`)} />
        <TextArea showCount maxLength={100} value={note} onChangeText={setNote} placeholder="订单备注" />
        <TextArea autoExpanding placeholder="随内容增高" />
      </Card>
      <Card title="单选">
        <Radio
          isPeer
          dataOption={[
            { id: 1, name: '在线支付' },
            { id: 2, name: '货到付款' },
            { id: 3, name: '授信支付', off: true },
          ]}
          options={{ id: 'id', value: 'name', disabled: 'off' }}
          selectedValue={pay}
          onValueChange={setPay}
        />
        <View style={pageStyles.choices}>
          {['整箱 (15瓶)', '半箱 (8瓶)', '单瓶'].map((text, index) => (
            <ChoseItem key={text} text={text} checked={unit === index} onPress={() => setUnit(index)} />
          ))}
          <ChoseItem text="无货" disabled />
          <ChoseItem aria-label="图片" img={{ uri: '' }} checked />
        </View>
        <SwitchBtn array={['销售额', '订单数', '客户数']} activeIndex={1} />
        <SwitchBtn wide array={['送货上门', '到店自提']} />
      </Card>
      <Card flush>
        <ListRow title="送货日期" detail={<DateSelect currentDate={day} onChanged={setDay} />} />
        <ListRow title="上班时间" detail={<DateSelect type="time" currentDate="08:30" />} />
        <ListRow title="账单季度" detail={<DateSelect type="quarter" />} bottomSeparator="none" />
      </Card>
      <Card title="检查输入">
        <CustomInput express="int+" placeholder="正整数" />
        <CustomInput express="digits2" errorType="background" placeholder="两位小数" />
      </Card>
      <Card title="账号">
        <AInput type="phone" placeholder="手机号码" />
        <AInput type="psd" placeholder="登录密码" />
        <AInput type="authImg" placeholder="图片验证码" />
        <AInput
          type="authGet"
          placeholder="短信验证码"
          ref={code}
          onBindBlur={() => {
            if (code.current) code.current.bindCallBack = (done) => done();
            code.current?.setState({ disabled: false });
          }}
        />
      </Card>
      <Card title="进度与倒计时">
        <Progress count={35} />
        <Progress count={88} />
        <Progress count={100} />
        <View style={styles.banner}>
          <Progress type="outside" count={62} />
          <Progress type="outside" count={90} />
          <CountDownTimer millisUntilFinished={90_061_000} />
          <CountDownTimer type="single" millisUntilFinished={8_076_000} />
        </View>
      </Card>
      <Card title="图片" row>
        <Imager source={{ uri: 'ic_default' }} style={styles.picture} />
        <Imager source={{ uri: 'http://127.0.0.1:9/none.png' }} style={styles.picture} />
      </Card>
    </>
  );
}

const styles = StyleSheet.create({
  banner: { gap: 10, padding: 12, borderRadius: 8, backgroundColor: theme.primaryColor },
  picture: { width: 72, height: 72, borderRadius: 8 },
});
