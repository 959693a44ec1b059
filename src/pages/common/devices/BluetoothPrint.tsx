import { ActivityIndicator, ScrollView, StyleSheet, View } from 'react-native';
import { ApiConfig } from '@/core/config/apiConfig';
import { writeAction } from '@/core/flow/write';
import { NavigateHelper } from '@/core/navigation/navigate';
import { LoggerUtils } from '@/core/utils/logger';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import { BlePrinter, type Printer, type PrinterFound, type PrinterState } from '@/platform/printer';
import { AuthorizeService } from '@/services/account/authorize';
import { PermissionManager } from '@/services/account/permission';
import { paperWidth, print } from '@/services/office/printing';
import { Section } from './Section';

interface State extends FrameState {
  specId: '58' | '80';
  /** Newest found first. */
  machineList: Printer[];
  /** The address of the connected printer, if any. */
  machineIds: string[];
  isScanning: boolean;
  isOperating: boolean;
}

const documents = ['购物单', '发货单'];
const widths = ['58', '80'] as const;

const note = (error: unknown) => LoggerUtils.console(error, 'printer');

/** Finds and connects the receipt printer, and leads to what it prints. */
export default class BluetoothPrint extends BasePage<State> {
  override state: State = {
    pageTitle: '蓝牙打印设置',
    specId: paperWidth(),
    machineList: [],
    machineIds: [],
    isScanning: false,
    isOperating: false,
  };
  private listeners: (() => void)[] = [];
  private search = writeAction();
  private printing = writeAction();

  override _componentDidMount() {
    if (BlePrinter.missing()) return;
    this.listeners = [BlePrinter.onConnect(this.onConnect), BlePrinter.onScan(this.onScan)];
    PermissionManager.checkBluetooth(() => this.onInitBluetooth().catch(note));
  }

  override _componentWillUnmount() {
    for (const end of this.listeners) end();
    if (this.state.isScanning) BlePrinter.stopScan().catch(note);
  }

  private async onInitBluetooth() {
    if (!(await BlePrinter.checkState())) return;
    const printer = await BlePrinter.getConnected();
    if (this.alive && printer?.address) this.setState({ machineList: [printer], machineIds: [printer.address] });
  }

  private onConnect = ({ code, message, data }: PrinterState) => {
    if (message) Toast.message(message, 2);
    if (code === 101 && data) this.setState({ machineIds: [data] });
    if (code === 103) this.setState({ machineIds: [] });
  };

  private onScan = ({ type, name, address }: PrinterFound) => {
    if (type !== 0) return void this.stopScan().catch(note);
    if (!name) return;
    this.setState(({ machineList }) =>
      machineList.some((printer) => printer.address === address)
        ? null
        : { machineList: [{ name, address }, ...machineList] },
    );
  };

  private startScan = async () => {
    this.setState({ machineList: [] });
    await BlePrinter.startScan();
    if (this.alive) this.setState({ isScanning: true });
    else await BlePrinter.stopScan();
  };

  private stopScan = async () => {
    if (!this.state.isScanning) return;
    await BlePrinter.stopScan();
    if (this.alive) this.setState({ isScanning: false });
  };

  private onScanPress = () =>
    this.search.run((end) => {
      const change = this.state.isScanning ? this.stopScan : this.startScan;
      change()
        .catch((error: { message?: string }) => {
          note(error);
          if (error?.message) Toast.message(error.message, 2);
        })
        .finally(() => end(false));
    });

  private onChangeSpec = (specId: State['specId']) => {
    AuthorizeService.setUserBluetoothPrintSpec(specId);
    this.setState({ specId });
  };

  private onChangeMachine = async (address: string) => {
    if (this.state.isOperating) return void Toast.message('蓝牙正在连接，请稍后再试', 2);
    this.setState({ isOperating: true });
    try {
      await this.stopScan();
      const [connected] = this.state.machineIds;
      if (connected) await BlePrinter.disconnect(connected);
      if (connected !== address) await BlePrinter.connect(address);
    } catch (error) {
      note(error);
    }
    if (this.alive) this.setState({ isOperating: false });
  };

  private onTestPrint = () => {
    if (!this.state.machineIds.length) return void Toast.message('请先连接蓝牙打印机', 2);
    this.printing.run((end) =>
      print({ title: ApiConfig.appName, type: 0 }, (failure) => {
        end(false);
        if (failure) Toast.message(failure.message, 2);
      }),
    );
  };

  override _render() {
    const { specId, machineList, machineIds, isScanning, isOperating } = this.state;
    const missing = BlePrinter.missing();
    return (
      <View style={pageStyles.flex1}>
        <ScrollView contentContainerStyle={pageStyles.cards}>
          <Section title="设置打印内容">
            {documents.map((title, index) => (
              <ListRow
                key={title}
                title={title}
                onPress={() => NavigateHelper.navigate('PrintSetting', { type: index + 1 })}
              />
            ))}
          </Section>
          <Section title="选择纸张规格">
            {widths.map((width) => (
              <ListRow
                key={width}
                role="radio"
                aria-checked={width === specId}
                title={`${width}mm`}
                accessory={width === specId ? 'check' : 'empty'}
                onPress={() => this.onChangeSpec(width)}
              />
            ))}
          </Section>
          <Section
            title="连接蓝牙打印机"
            side={
              <View style={pageStyles.pair}>
                {isScanning ? <ActivityIndicator size="small" color={theme.primaryColor} /> : null}
                <Button
                  size="sm"
                  type="link"
                  title={isScanning ? '停止' : '搜索'}
                  disabled={!!missing}
                  onPress={this.onScanPress}
                />
              </View>
            }
          >
            {machineList.map(({ name, address }) => (
              <ListRow
                key={address}
                role="radio"
                aria-checked={machineIds.includes(address)}
                aria-busy={isOperating}
                title={name}
                titlePlace="top"
                detail={address}
                accessory={machineIds.includes(address) ? 'check' : 'empty'}
                onPress={() => this.onChangeMachine(address)}
              />
            ))}
            {machineList.length ? null : (
              <Label
                type="lightgray"
                size="sm"
                align="center"
                style={styles.hint}
                text={missing ?? (isScanning ? '正在搜索附近的打印机……' : '打开打印机后点击“搜索”')}
              />
            )}
          </Section>
        </ScrollView>
        <FootBar>
          <Button size="lg" type="primary" title="测试打印" disabled={!!missing} onPress={this.onTestPrint} />
        </FootBar>
      </View>
    );
  }
}

const styles = StyleSheet.create({ hint: { padding: 24 } });
