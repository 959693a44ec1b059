import type { Command, CommandName } from '@/core/events';
import { getCurrentDate } from '@/core/utils/dates';
import { BasePage } from '@/frame/BasePage';

export interface PeriodState {
  /** A day ("yyyy-MM-dd"), or the month ("yyyy-MM") of a report. */
  dateTime: string;
}

const STALE: CommandName[] = ['global_clockin_add', 'global_clockout_add', 'global_clockinrule_update'];

/** What the pages of attendance figures share: a day or the report of a month, and the way back from there. */
export abstract class PeriodPage<S extends object = object> extends BasePage<PeriodState & S> {
  /** Under which name the section tells the tab that it is shown. */
  protected abstract identity: string;
  private isUpdate = false;

  protected get isReport(): boolean {
    return this.state.dateTime.length === 7;
  }

  protected abstract show(dateTime: string): void;

  protected onClickReport = (): void => this.show(this.state.dateTime.slice(0, 7));

  protected override detour() {
    return this.isReport && this.isOnTop() && (() => this.show(getCurrentDate()));
  }

  override componentDidMount() {
    super.componentDidMount();
    let today = getCurrentDate();
    this.onNewDay(() => {
      const isToday = this.state.dateTime === today;
      today = getCurrentDate();
      // Another day, or the report of a month, is left where it is.
      if (isToday) this.refresh();
    });
    // Colleagues have come and gone while the phone slept.
    this.onWake(() => this.state.dateTime === getCurrentDate() && this.refresh());
    this.onShown(this.identity, () => {
      if (!this.isUpdate) return;
      this.isUpdate = false;
      this.refresh();
    });
  }

  override parseCommander([command]: Command) {
    if (STALE.includes(command)) this.isUpdate = true;
  }
}
