import { createRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { Face } from '@/components/account/Face';
import type { Command } from '@/core/events';
import type { ListPage } from '@/core/flow/pagedList';
import { NavigateHelper } from '@/core/navigation/navigate';
import { statusBarHeight } from '@/core/utils/device';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { HeadIcon } from '@/kit/bars/HeadIcon';
import { FilterButton } from '@/kit/fields/FilterButton';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { lineBelow, sheetOnUse, theme } from '@/kit/theme';
import type { Colleague } from '@/services/office/colleagues';
import { SupplierWorkService } from '@/services/office/work';
import { hiddenKinds } from './kinds';
import { WorkMomentFeed } from './WorkMomentFeed';
import { openMomentFilter } from './WorkMomentFilter';

interface State extends FrameState {
  /** Hidden kinds, joined by ",". */
  filter: string;
  /** Who has mentioned the user. */
  mentionMeUser?: ListPage<Colleague>;
  /** Somebody else has logged in: nothing is shown until the tab comes to the front. */
  isStale: boolean;
}

const FACES = 6;

/** The work circle as a tab of the supplier's home. */
export default class WorkMomentMain extends BasePage<State> {
  override state: State = {
    pageTitle: '工作圈',
    showTitleBar: false,
    statusBarColor: theme.cardColor,
    statusBarStyle: 'dark-content',
    filter: hiddenKinds.read(),
    isStale: false,
  };
  private feed = createRef<WorkMomentFeed>();
  private hasNew = false;

  override _componentDidMount() {
    this.onReturn(this.comeToFront);
    this.onShown('workmoment', this.comeToFront);
    // While another tab is shown, the dot on this one tells of what is new.
    this.onWake(() => {
      if (!this.isOnTop()) return;
      this.loadMentionMeUser();
      this.feed.current?.wake();
    });
    this.loadMentionMeUser();
  }

  override account_login_refresh() {
    this.setState({ isStale: true, mentionMeUser: undefined });
  }

  override parseCommander([command, told]: Command) {
    if (command === 'mention_has_newmessage') this.hasNew = told.mentionNew;
  }

  private comeToFront = () => {
    if (!this.state.isStale) return void (this.hasNew && this.initialize());
    this.setState({ isStale: false });
    this.loadMentionMeUser();
  };

  private loadMentionMeUser() {
    SupplierWorkService.getMentionMeUser(
      this.latest('mentions', (ok, answer) => {
        if (ok) this.setState({ mentionMeUser: answer });
      }),
    );
  }

  private initialize = () => {
    if (!this.alive) return;
    this.loadMentionMeUser();
    this.feed.current?.initialize();
  };

  /** Other kinds load the list by themselves. */
  private takeFilter = (filter: string) => {
    if (filter === this.state.filter) return this.initialize();
    this.setState({ filter });
    this.loadMentionMeUser();
  };

  private showMentionMeHistory = () =>
    NavigateHelper.pushTo('WorkMomentList', { mentionMeHistory: 0, refresh: this.initialize });

  private renderStrip() {
    const { total = 0, rows = [] } = this.state.mentionMeUser ?? {};
    if (!total) return null;
    const faces = rows.filter((one) => one.Face).slice(0, FACES);
    return (
      <View style={styles.middle}>
        <Touch reach={6} onPress={this.showMentionMeHistory} style={styles.strip}>
          {faces.map((one, at) => (
            <View key={one.Id} style={at > 0 && styles.over}>
              <Face path={one.Face} size={25} />
            </View>
          ))}
          <Label type="gray" size="sm" number text={`有${total}人提到我`} />
        </Touch>
      </View>
    );
  }

  override _render() {
    const { filter, isStale } = this.state;
    return (
      <View style={pageStyles.flex1}>
        <View style={styles.top}>
          <View style={styles.head}>
            <HeadIcon
              onWhite
              icon="icon_interaction_add"
              name="发表工作圈"
              link={['WorkMomentAdd', { refresh: this.initialize }]}
            />
            <Label size="xl" bold align="center" role="heading" style={pageStyles.flex1} text="工作圈" />
            <FilterButton isNarrowed={!!filter} onPress={() => openMomentFilter(this.takeFilter)} />
          </View>
          {this.renderStrip()}
        </View>
        {isStale ? null : <WorkMomentFeed ref={this.feed} filter={filter} />}
      </View>
    );
  }
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    top: { ...lineBelow, paddingTop: statusBarHeight(), backgroundColor: theme.cardColor },
    head: { flexDirection: 'row', alignItems: 'center', height: theme.titleBarHeight, paddingHorizontal: 16 },
    middle: { alignItems: 'center', paddingBottom: 8 },
    strip: {
      flexDirection: 'row',
      alignItems: 'center',
      height: 33,
      paddingHorizontal: 10,
      borderRadius: 17,
      backgroundColor: theme.groundColor,
    },
    over: { marginLeft: -10 },
  }),
);
