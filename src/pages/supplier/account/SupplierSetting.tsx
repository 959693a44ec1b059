import { SettingView } from '@/components/account/SettingView';
import { wholesale } from '@/core/context/wholesale';
import { NavigateHelper } from '@/core/navigation/navigate';
import type { PageLink } from '@/core/navigation/pages';
import { Setting } from '@/core/site/settings';
import { CallOnceInInterval } from '@/core/utils/press';
import { ListRow } from '@/kit/lists/ListRow';
import { BasePage, type FrameState } from '@/pages/BasePage';
import { Authorize } from '@/services/account/authorize';

interface State extends FrameState {
  /** The rights as the server has just told them; without them the rows that need one stay away. */
  hasRights: boolean;
}

const Row = ({ title, link }: { title: string; link: PageLink }) => (
  <ListRow
    title={title}
    bottomSeparator="full"
    onPress={() => CallOnceInInterval.onPress(() => NavigateHelper.follow(link))}
  />
);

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
        <Row title="修改密码" link={['SupplierModifyPassword']} />
        {may('SZ_XX_JY') ? <Row title="账号设置" link={['SupplierAccountEdit']} /> : null}
        {may('SZ_KD_DZ') ? <Row title="地址管理" link={['AddressList']} /> : null}
        <Row title="蓝牙打印" link={['BluetoothPrint']} />
      </SettingView>
    );
  }
}
