import type { ReactNode } from 'react';
import { RefreshControl, ScrollView, StyleSheet, View } from 'react-native';
import { FuncSec, type FuncSecProps } from '@/components/site/FuncSec';
import { user } from '@/core/context/account';
import { type CoreConfig, wholesale } from '@/core/context/wholesale';
import { NavigateHelper } from '@/core/navigation/navigate';
import type { PageLink } from '@/core/navigation/pages';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Figure } from '@/kit/Figure';
import { Label } from '@/kit/Label';
import { Placeholder } from '@/kit/lists/Placeholder';
import { PullFrame } from '@/kit/lists/PullFrame';
import { Head } from '@/kit/lists/parts';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { SupplierOrderService } from '@/services/orders/supplierOrder';
import { type Desk, emptyDesk, may } from './desk';

export interface DeskState extends FrameState {
  desk: Desk;
  /** What staff may do could not be read: there is no menu. */
  isMissing?: boolean;
  refreshing: boolean;
}

/** One figure of the day; it opens what it counts, for staff who may see that. */
export interface DeskFigure {
  name: string;
  /** Absent: it could not be read yet. */
  value?: string | number;
  code: string;
  link: PageLink;
}

/** What the pages of the supplier's home share: rights first, then the menus, figures and counts that they allow. */
export abstract class DeskPage<S extends object = object> extends BasePage<DeskState & S> {
  /** Whether the page counts open orders on its entries. */
  protected countsOrders = true;

  override componentDidMount() {
    super.componentDidMount();
    this.onNewDay(() => {
      this.know({ figures: undefined });
      this.initialize(true);
    });
    this.onWake(() => {
      this.refresh();
      if (user.isStaff()) this.renewRights(this.takeRights);
    });
  }

  /** Loads rights, then what they allow; a newer start takes the place of one that still runs. */
  initialize = (force = false): void => {
    const done = (isMissing = false) => this.setState({ refreshing: false, isMissing } as Pick<DeskState & S, never>);
    const rights = this.latest('desk', (ok: boolean) => {
      if (!this.takeRights(ok)) return done(!this.state.desk.operate);
      this.loadFigures();
      if (!this.countsOrders) return done();
      this.loadCounts();
      // The settings tell which orders are examined.
      this.withSettings(
        this.latest('desk', (_: CoreConfig) => done()),
        force,
      );
    });
    this.withRights(rights, force);
  };

  /** The home stays while other pages cover it: what was done there changes what it counts. */
  override refresh(): void {
    if (this.state.isMissing || !this.state.desk.figures) return this.initialize(true);
    this.loadFigures();
    if (this.countsOrders) this.loadCounts();
  }

  /** False: they could not be read, and those of before stay. */
  private takeRights = (ok: boolean): boolean => {
    const { operate, function: functions = {} } = wholesale.authorityConfig;
    if (!ok || !operate) return false;
    this.know({ operate, functions });
    return true;
  };

  private know(part: Partial<Desk>) {
    this.setState(({ desk }) => ({ desk: { ...desk, ...part } }) as Pick<DeskState & S, 'desk'>);
  }

  private loadFigures() {
    SupplierOrderService.getStatisticsInfo(
      this.latest('figures', (ok, figures) => ok && figures && this.know({ figures })),
    );
  }

  private loadCounts = (): void =>
    SupplierOrderService.getOrderCount(this.latest('counts', (ok, counts) => ok && this.know({ counts })));

  /** Another account starts with nothing of the former one. */
  protected startAnew(): void {
    this.setState({ desk: emptyDesk() } as Pick<DeskState & S, 'desk'>);
    this.initialize(true);
  }

  private pull = () => {
    this.setState({ refreshing: true } as Pick<DeskState & S, 'refreshing'>);
    this.initialize(true);
  };

  protected renderFigures(rows: DeskFigure[][]): ReactNode {
    const { desk } = this.state;
    const press = ({ code, link }: DeskFigure) => may(desk, code) && NavigateHelper.follow(link);
    return (
      <View style={styles.figures}>
        {rows.map((row) => (
          <View key={row[0]?.name} style={styles.row}>
            {row.map((one) => (
              <Touch key={one.name} role="link" style={styles.figure} onPress={() => press(one)}>
                <Figure text={one.value ?? '—'} />
                <Label type="gray" size="sm" align="center" text={one.name} />
              </Touch>
            ))}
          </View>
        ))}
      </View>
    );
  }

  protected renderSections(head: ReactNode, sections: FuncSecProps[]): ReactNode {
    return (
      <PullFrame onPull={this.pull}>
        <ScrollView
          style={pageStyles.flex1}
          contentContainerStyle={pageStyles.cards}
          refreshControl={<RefreshControl refreshing={false} onRefresh={this.pull} />}
        >
          <Head reloading={this.state.refreshing} />
          {head}
          {this.state.isMissing ? <Placeholder state="failed" again={() => this.initialize(true)} /> : null}
          {sections.map((section) =>
            section.itemSource?.length ? <FuncSec key={(section as { title?: string }).title} {...section} /> : null,
          )}
        </ScrollView>
      </PullFrame>
    );
  }

  protected orderSection(itemSource: FuncSecProps['itemSource'] & object): FuncSecProps {
    const all = may(this.state.desk, 'YD_M_OV');
    return {
      title: '订单处理',
      columns: itemSource.length > 4 ? 5 : 4,
      hasRefresh: true,
      onRefresh: () => this.refresh(),
      ...(all && { moreText: '全部订单', moreLink: 'SupplierOrderList' }),
      itemSource,
    } as FuncSecProps;
  }
}

const styles = StyleSheet.create({
  figures: { gap: 20, paddingVertical: 16, backgroundColor: theme.cardColor, borderRadius: theme.cardRadius },
  row: { flexDirection: 'row' },
  figure: { flex: 1, alignItems: 'center', gap: 4 },
});
