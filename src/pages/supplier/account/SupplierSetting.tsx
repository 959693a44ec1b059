import { LinkRow, SettingView } from '@/components/account/SettingView';
import { wholesale } from '@/core/context/wholesale';
import { Setting } from '@/core/site/settings';
import { BasePage, type FrameState } from '@/pages/BasePage';
import { Authorize } from '@/services/account/authorize';

interface State extends FrameState {
  /** The rights as the server has just told them; without them the rows that need one stay away. */
  hasRights: boolean;
}

/** What staff set up for themselves and the company, above the rows that everybody has. */
export default class SupplierSetting extends BasePage<State> {
  override state: State = { pageTitle: '设置', hasRights: false };

  override _componentDidMount() {
    const { fkFlag, fkId, token } = Authorize.getEntity();
    const taken = this.latest('rights', (_: unknown, hasRights: boolean) => this.setState({ hasRights }));
    Setting.Wholesale.authorityConfig(taken, true, fkFlag, fkId, token);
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
