import { SectionList, StyleSheet, View } from 'react-native';
import { isLost } from '@/core/answer';
import { flags } from '@/core/context/flags';
import { GlobalContext } from '@/core/GlobalContext';
import { tellLogout } from '@/core/life/loginOut';
import { NavigateHelper } from '@/core/navigation/navigate';
import { now } from '@/core/utils/clock';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { NoData } from '@/kit/lists/NoData';
import { ask } from '@/kit/overlays/ask';
import { Confirm } from '@/kit/overlays/Confirm';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { Tag } from '@/kit/Tag';
import { Touch } from '@/kit/Touch';
import { lineBelow, theme } from '@/kit/theme';
import { LoginService } from '@/services/account/account';
import { StoreProfileService } from '@/services/account/profile';
import { type SavedAccount, UserService } from '@/services/account/savedAccounts';

const { user, dns } = GlobalContext;
const FAILED = '账号切换失败，请重新登录！';

interface State extends FrameState {
  isManage: boolean;
  accounts: SavedAccount[] | null;
}

type Identity = Pick<SavedAccount, 'fkFlag' | 'fkId' | 'userName'>;

/** Colleagues of one party differ only in their user names. */
const isSame = (a: Identity, b: Identity) =>
  Number(a.fkFlag) === Number(b.fkFlag) && Number(a.fkId) === Number(b.fkId) && a.userName === b.userName;

const isCurrent = (row: Identity) =>
  isSame(row, { ...user, userName: user.userName || String(user.source.userName ?? '') });

function isUsable({ dns: site, user: entity, expire }: SavedAccount): boolean {
  const ends = Number(expire) || 0;
  return Object.keys(site).length >= 4 && Object.keys(entity).length >= 4 && (ends === 0 || ends >= now());
}

/** The accounts that this phone remembers: change between them, forget some, or log in with another one. */
export default class Accounts extends BasePage<State> {
  override state: State = { pageTitle: '账户切换', menuRightText: '管理', isManage: false, accounts: null };

  private switching = this.writeAction();
  /** The login with which the page was opened has been given up. */
  private userChanged = false;

  override _componentDidMount() {
    UserService.getUsers(
      (accounts) => this.alive && this.setState({ accounts: accounts.filter((row) => row.fkId > 0) }),
    );
  }

  override onRightPress() {
    const isManage = !this.state.isManage;
    this.setState({ isManage, menuRightText: isManage ? '完成' : '管理' });
  }

  protected override detour() {
    if (user.fkFlag < 1 || user.fkId < 1) {
      const toLogin = () => NavigateHelper.navigate('Login', { canBack: false });
      return () => void Toast.message('检测到您的登录身份信息已失效，请重新登录！', 2, toLogin);
    }
    return this.userChanged && (() => NavigateHelper.navigate(user.isStore() ? 'StoreMain' : user.staffHome()));
  }

  private logOut = () => super.loginOut();

  private giveUp = (text: string) => Toast.error(text, 2, this.logOut);

  private onUserChange(row: SavedAccount) {
    if (isCurrent(row)) return;
    // Whatever follows leaves the page, so one switch is all it takes.
    this.switching.run((end) => {
      // An account that stays in the list keeps its login: the way back would want the password.
      if (row.user.fkFlag === 1 && !this.state.accounts?.some(isCurrent)) LoginService.storeLogout();
      if (!isUsable(row)) return void this.giveUp('此账户长时间未使用！请重新登录。');
      this.userChanged = true;
      UserService.changeDomain(row.domain, row.apiDomain, () => {
        dns.set(row.dns, false, true);
        user.set(row.user);
        // The account is a remembered one: its new login takes the place of the old one.
        flags.isRememberMe = true;
        this.enter(() => end(true));
      });
    });
  }

  private enter(end: () => void) {
    const note = Toast.message('正在切换中，请稍候', 60_000);
    LoginService.updateToken(user, (ok, answer) => {
      Toast.hide(note);
      if (!ok && isLost(answer)) return this.askAgain(end);
      end();
      // Another account has logged in meanwhile, or nobody is to.
      if (!ok && !answer) return;
      if (!ok) return this.refused(answer);
      const { ProfileStatus, ProfileToken = '' } = answer.manager ?? {};
      Toast.success('恭喜您，切换账户成功', 1, () => this.open(ProfileStatus, String(ProfileToken)));
    });
  }

  /** A lost reply ends no login. */
  private askAgain(end: () => void) {
    const leave = () => {
      end();
      this.logOut();
    };
    ask({
      title: '账号切换失败',
      text: '请检查手机网络',
      buttons: [
        { text: '重新登录', press: leave },
        { text: '重试', main: true, press: () => this.enter(end) },
      ],
    });
  }

  private open(profileStatus: unknown, profileToken: string) {
    if (user.isStore() && StoreProfileService.checkProfileStatus(profileStatus)) {
      NavigateHelper.navigate('PerfectProfile', { profileToken });
    } else if (this.alive) NavigateHelper.navigate(user.initRoute('Home'));
  }

  private refused(text: string) {
    const { message, incomplete, profileToken } = StoreProfileService.readProfileMessage(text);
    if (user.isStore() && incomplete) NavigateHelper.navigate('PerfectProfile', { profileToken });
    else this.giveUp(message || FAILED);
  }

  private onUserDelete(row: SavedAccount) {
    UserService.deleteUser(row.fkFlag, row.fkId, row.userName, (ok) => {
      if (!ok) return void Toast.sad('很抱歉，移除账户失败！请稍后重试', 2);
      const isMine = isCurrent(row);
      if (isMine) {
        this.userChanged = true;
        tellLogout().catch(() => {});
      }
      const accounts = this.state.accounts?.filter((other) => !isSame(other, row)) ?? null;
      this.setState({ accounts });
      Toast.smile('恭喜您，移除账户成功！', 1, isMine ? this.logOut : undefined);
    });
  }

  private changeAccount = () => {
    const close = () => Confirm.hide(key);
    const leave = () => {
      close();
      UserService.leave(this.logOut);
    };
    const key = Confirm.show({
      title: '提示',
      description: '您确定要退出这个账号换一个新账号吗？',
      button: [
        { text: '取消', stays: true, onPress: close },
        { text: '确定', type: 'sure', onPress: leave },
      ],
    });
  };

  private renderAccount(row: SavedAccount) {
    const { isManage } = this.state;
    return (
      <View style={styles.row}>
        {isManage ? (
          <Touch aria-label={`移除${row.userName}`} style={styles.remove} onPress={() => this.onUserDelete(row)}>
            <Icon icon="trash" size={16} color={theme.primaryColor} />
          </Touch>
        ) : null}
        <Touch style={styles.account} onPress={() => this.onUserChange(row)}>
          <View style={pageStyles.flex1}>
            <View style={styles.names}>
              <Label bold text={row.userName} />
              {row.name ? <Tag tone="gray" text={row.name} /> : null}
            </View>
            <Label type="gray" size="sm" style={styles.site} text={row.siteName} />
          </View>
          {row.checked ? <Icon icon="check-line" size={20} color={theme.primaryColor} /> : null}
        </Touch>
      </View>
    );
  }

  override _render() {
    const { accounts } = this.state;
    const isStore = (row: SavedAccount) => row.fkFlag === 1;
    const sections = [
      { title: '客户', data: accounts?.filter(isStore) ?? [] },
      { title: '管理员', data: accounts?.filter((row) => !isStore(row)) ?? [] },
    ];
    return (
      <View style={pageStyles.flex1}>
        <SectionList
          style={pageStyles.flex1}
          sections={sections.filter(({ data }) => data.length)}
          stickySectionHeadersEnabled
          keyExtractor={(row) => `${row.domain}_${row.fkFlag}_${row.fkId}_${row.userName}`}
          renderSectionHeader={({ section }) => (
            <Label type="gray" size="sm" role="heading" style={styles.heading} text={section.title} />
          )}
          renderItem={({ item }) => this.renderAccount(item)}
          ListEmptyComponent={accounts ? <NoData text="尚未有被记住的账户" /> : null}
        />
        <View style={[pageStyles.bgWhite, pageStyles.iosXAdjustFooter]}>
          <ListRow title="换个新账号登录" accessory="indicator" bottomSeparator="none" onPress={this.changeAccount} />
        </View>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  heading: { paddingHorizontal: theme.cardPadding, paddingVertical: 8, backgroundColor: theme.groundColor },
  row: { ...lineBelow, flexDirection: 'row', backgroundColor: theme.cardColor },
  remove: { width: theme.touchSize, alignItems: 'center', justifyContent: 'center' },
  account: { flex: 1, minHeight: 64, flexDirection: 'row', alignItems: 'center', padding: theme.cardPadding },
  names: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 8, rowGap: 2 },
  site: { marginTop: 4 },
});
