import { LinkRow, SettingView } from '@/components/account/SettingView';
import { wholesale } from '@/core/context/wholesale';
import { BasePage, type FrameState } from '@/frame/BasePage';

interface State extends FrameState {
  /** The rights as the server has just told them; without them the rows that need one stay away. */
  hasRights: boolean;
}

/** What staff set up for themselves and the company, above the rows that everybody has. */
export default class SupplierSetting extends BasePage<State> {
  override state: State = { pageTitle: '设置', hasRights: false };

  override _componentDidMount() {
    this.renewRights((hasRights) => this.setState({ hasRights }));
  }

  override _render() {
    const may = (code: string) => this.state.hasRights && wholesale.canOperate(code);
    return (
      <SettingView>
        <LinkRow title="修改密码" link={['SupplierModifyPassword']} />
        {may('SZ_XX_JY') ? <LinkRow title="账号设置" link={['SupplierAccountEdit']} /> : null}
        {may('SZ_KD_DZ') ? <LinkRow title="地址管理" link={['AddressList']} /> : null}
        <LinkRow title="蓝牙打印" link={['BluetoothPrint']} />
      </SettingView>
    );
  }
}
