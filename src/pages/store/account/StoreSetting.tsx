import { LinkRow, SettingView } from '@/components/account/SettingView';
import { user } from '@/core/context/account';
import { wholesale } from '@/core/context/wholesale';
import { BasePage, type FrameState } from '@/frame/BasePage';

/** What a store sets up for itself, above the rows that everybody has. */
export default class StoreSetting extends BasePage {
  override state: FrameState = { pageTitle: '设置' };

  override _render() {
    const isOwner = Number(user.manager.Initiator) === 1;
    const hasStaff = Number(wholesale.coreConfig.IsStoreManagerAccount) >= 0;
    return (
      <SettingView>
        <LinkRow title="修改密码" link={['StoreModifyPassword']} />
        <LinkRow title="支付密码" link={['ModifyPayPassword']} />
        <LinkRow title="账号设置" link={['StoreAccountEdit', {}]} />
        {isOwner && hasStaff ? <LinkRow title="子账号管理" link={['StoreManagerList']} /> : null}
        <LinkRow title="地址管理" link={['AddressList']} />
      </SettingView>
    );
  }
}
