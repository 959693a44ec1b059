import { BankAccountForm } from '@/components/payment/BankAccountForm';
import type { Pages } from '@/core/navigation/pages';
import { BasePage, type PageProps } from '@/pages/BasePage';
import type { CashAccount } from '@/services/payment/finance';

/** Adds a bank account to which refunds can go. */
export default class AddBankAccount extends BasePage {
  private params = this.getNavigationParams<Pages['AddBankAccount']>();

  constructor(props: PageProps) {
    super(props);
    this.state = { pageTitle: '添加帐号' };
  }

  private finish = (account: CashAccount) => {
    this.params.onCallBackEvent?.('set', account);
    if (this.isOnTop()) this.goToBack();
  };

  override _render() {
    return <BankAccountForm saved={this.finish} />;
  }
}
