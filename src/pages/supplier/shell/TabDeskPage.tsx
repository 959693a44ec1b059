import { user } from '@/core/context/account';
import { theme } from '@/kit/theme';
import { DeskPage, type DeskState } from './DeskPage';
import { emptyDesk } from './desk';

export const tabState = (): DeskState => ({
  showTitleBar: false,
  statusBarColor: theme.cardColor,
  statusBarStyle: 'dark-content',
  desk: emptyDesk(),
  refreshing: false,
});

/** A tab of the supplier's home. After a login it loads anew when it comes to the front. */
export abstract class TabDeskPage extends DeskPage {
  /** Under which name the home tells the tab that it is shown. */
  protected abstract identity: string;
  private isStale = false;

  override _componentDidMount() {
    this.onReturn();
    this.onShown(this.identity, () => {
      if (!this.isStale) return;
      this.isStale = false;
      this.startAnew();
    });
    this.initialize(true);
  }

  override account_login_refresh() {
    if (user.isStaff()) this.isStale = true;
  }
}
