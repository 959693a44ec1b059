import { ScrollView, StyleSheet, View } from 'react-native';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage, type FrameState, type PageProps } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { CheckBox } from '@/kit/fields/CheckBox';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import { type PrintTemplate, templateInUse } from '@/models/office/print';
import { AuthorizeService } from '@/services/account/authorize';
import { printTemplate } from '@/services/office/printing';
import { Section } from './Section';

interface State extends FrameState {
  printList: PrintTemplate;
}

type Part = keyof PrintTemplate;

const sections: [Part, string][] = [
  ['header', '表头字段'],
  ['body', '表体字段'],
  ['footer', '表尾字段'],
];
/** Every printout names the goods with quantity and price; only these columns are a matter of choice. */
const optional = ['GoodsCode', 'BarCode', 'SpecValue'];

/** Which fields a printout holds. */
export default class PrintSetting extends BasePage<State> {
  private type: number;

  constructor(props: PageProps) {
    super(props);
    this.type = this.getNavigationParams<'PrintSetting'>().type ?? 1;
    this.state = {
      pageTitle: this.type === 2 ? '发货单打印设置' : '购物单打印设置',
      menuRightText: '重置',
      printList: printTemplate(this.type),
    };
  }

  private onChecked(part: Part, key: string) {
    this.setState(({ printList }) => ({
      printList: {
        ...printList,
        [part]: printList[part].map((field) => (field.key === key ? { ...field, checked: !field.checked } : field)),
      },
    }));
  }

  private onResetPrint = () => this.setState({ printList: templateInUse(null, this.type) });
  override onRightPress = this.onResetPrint;

  private onPreview = () =>
    NavigateHelper.navigate('PrintPreview', { type: this.type, printList: this.state.printList });

  private onSavePrint = () => {
    AuthorizeService.setUserBluetoothPrint(this.type, this.state.printList);
    Toast.success('保存成功！', 1.5);
  };

  override _render() {
    const { printList } = this.state;
    return (
      <View style={pageStyles.flex1}>
        <ScrollView contentContainerStyle={pageStyles.cards}>
          {sections.map(([part, title]) => (
            <Section key={part} title={title}>
              <View style={styles.fields}>
                {printList[part].map(({ key, name, checked }) => (
                  <CheckBox
                    key={key}
                    title={name}
                    checked={checked}
                    disabled={part === 'body' && !optional.includes(key)}
                    onChange={() => this.onChecked(part, key)}
                    style={styles.field}
                  />
                ))}
              </View>
            </Section>
          ))}
        </ScrollView>
        <FootBar>
          <Button size="lg" title="预览" onPress={this.onPreview} />
          <Button size="lg" type="primary" title="保存" onPress={this.onSavePrint} />
        </FootBar>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  fields: { flexDirection: 'row', flexWrap: 'wrap', paddingHorizontal: theme.cardPadding, paddingBottom: 6 },
  field: { width: '50%', minHeight: theme.rowHeight, paddingRight: 8 },
});
