import { flags } from '@/core/context/flags';
import { feedback } from '@/core/feedback';
import { toFloat } from '@/core/utils/numbers';
import { tellCorrected } from './leave';
import { numberText } from './numberText';
import {
  type Change,
  confirmQuantity,
  full,
  inputDigits,
  type QuantityRules,
  settleQuantity,
  stepQuantity,
} from './stepperRules';

export interface QuantityReport {
  value: number;
  /** Absent in event-only mode. */
  primaryId?: number;
  idx?: number;
  /** The limits have made it, not the user. */
  isLimit?: boolean;
}

/** What the owner of a quantity says of it. */
export interface QuantityOwner extends Partial<Omit<QuantityRules, 'isLimitInputType' | 'minAllowZero'>> {
  value?: number;
  defaultValue?: number;
  isLimitInputType?: boolean | number;
  minAllowZero?: boolean | number;
  unit?: string;
  /** Presses are only reported; the owner decides what becomes of the quantity. */
  onlyEvent?: boolean;
  /** Reports wait for 800 ms of quiet, or until something else is pressed. */
  isSetTimeout?: boolean;
  /** The number lies in a cart already: looking at it changes nothing there, and the limits hold for the next change. */
  isHeld?: boolean;
  /** Says so where less can be had than stood there a moment ago. */
  tellsLowered?: boolean;
  /** Hears of every quantity that is not the owner's own: stepped, typed or corrected. */
  onChange?: (report: QuantityReport) => void;
  /** Tells the goods apart: a row that a list uses again for other goods starts afresh. */
  primaryId?: number;
  idx?: number;
}

export type Way = 'add' | 'sub';

const QUIET = 800;
const REPEAT = 110;
/** How much longer than a slow press a button is held before it goes on. */
const STAY = 500;

export const rulesOf = (owner: QuantityOwner): QuantityRules => ({
  min: owner.min ?? 0,
  max: owner.max ?? 0,
  isDefaultStock: owner.isDefaultStock ?? true,
  translated: owner.translated || 1,
  multipleBuy: owner.multipleBuy ?? 0,
  quantityDigits: owner.quantityDigits ?? 0,
  isLimitInputType: !!owner.isLimitInputType,
  minAllowZero: owner.minAllowZero !== false && owner.minAllowZero !== 0,
  isMost: owner.isMost ?? false,
});

const ownersQuantity = ({ value, defaultValue }: QuantityOwner): number => value || defaultValue || 0;
const unitOf = ({ unit }: QuantityOwner) => unit || '件';

function tell({ onChange, onlyEvent, primaryId = 0, idx = 0 }: QuantityOwner, value: number, isLimit = false): void {
  onChange?.(onlyEvent ? { value } : { value, primaryId, idx, isLimit });
}

/**
 * What a quantity field shows, and when its owner hears of it. The owner's number stands, except while the user changes
 * it; what the user or the rules make of it is the owner's to take over.
 */
export class QuantityField {
  quantity = 0;
  /** The text in the field while it is edited. */
  typed: string | null = null;
  private owner: QuantityOwner = {};
  /** The owner's number, or what he was told last. */
  private known = 0;
  /** A change of the user has not been reported yet. */
  private isOpen = false;
  private quiet?: ReturnType<typeof setTimeout>;
  private repeat?: ReturnType<typeof setInterval>;
  /** The owner's number counts again, whether the owner has drawn anew or not. */
  private isAsked = false;
  /** The correction told last: an owner that keeps its number in spite of it is right. */
  private corrected = '';
  /** Owners can't be told while the app is drawing. */
  private news: (() => void)[] = [];

  constructor(
    private redraw: () => void,
    /** Goods have been added. */
    private added: () => void,
  ) {}

  // ---- the owner's side

  /** Before each drawing: takes over what the owner says. */
  follow(owner: QuantityOwner): void {
    const before = this.owner;
    if (owner === before && !this.isAsked) return;
    this.isAsked = false;
    this.owner = owner;
    if (owner.primaryId !== before.primaryId) this.part(before);
    else if (rulesOf(owner).translated !== rulesOf(before).translated) {
      // As many of another unit were never meant.
      this.typed = null;
      this.isOpen = false;
    }
    // Steps count on from what lies there by now. What the owner draws late, though he has heard of it, is no news.
    const more = owner === before ? 0 : toFloat(ownersQuantity(owner) - this.known, 6);
    if (more && this.isOpen && !owner.onlyEvent) this.quantity = settleQuantity(this.quantity + more, rulesOf(owner));
    if (owner !== before) this.known = ownersQuantity(owner);
    // What the user is changing is not overwritten by the owner's former number.
    if (this.isOpen || (this.typed !== null && this.typed !== String(this.quantity))) return;
    // What variants in different units come to may be no whole number.
    if (owner.onlyEvent) this.quantity = toFloat(ownersQuantity(owner), 2);
    else if (owner.isHeld) this.quantity = toFloat(ownersQuantity(owner), 6);
    else this.settle(owner.primaryId === before.primaryId);
    this.known = this.quantity;
    if (this.typed !== null) this.typed = String(this.quantity);
  }

  /** After each drawing. */
  drawn(): void {
    for (const tellOwner of this.news.splice(0)) tellOwner();
  }

  /** `isSame`: the goods have stood there before. */
  private settle(isSame: boolean): void {
    const { owner } = this;
    const own = ownersQuantity(owner);
    const rules = rulesOf(owner);
    const value = settleQuantity(own, rules);
    const correction = value === (owner.value ?? 0) ? '' : JSON.stringify([owner.primaryId, own, rules]);
    const isLowered = owner.tellsLowered && isSame && own === this.quantity && value < own;
    this.quantity = correction && correction === this.corrected ? own : value;
    if (!correction || correction === this.corrected) return;
    this.corrected = correction;
    if (isLowered) this.news.push(() => feedback.message(full(value, unitOf(owner))));
    this.news.push(() => tell(owner, value, true));
  }

  /** The row shows other goods: what was done to the former ones still counts. */
  private part(owner: QuantityOwner): void {
    const { value = this.quantity } = this.typed === null ? {} : this.read(owner);
    if (this.isOpen || value !== this.quantity) this.news.push(() => tell(owner, value));
    this.typed = null;
    this.isOpen = false;
    this.corrected = '';
    clearTimeout(this.quiet);
    this.release();
  }

  // ---- the user's side

  private mayChange(): boolean {
    if (!flags.isLogin) feedback.message('请先登录，再进行此操作！', 1);
    return flags.isLogin;
  }

  private read(owner: QuantityOwner): Change {
    const { typed, quantity } = this;
    // Where 0 stood, an emptied field changes nothing.
    const isSame = typed === null || Number(typed) === quantity;
    return flags.isLogin && !isSame ? confirmQuantity(typed, rulesOf(owner), unitOf(owner)) : {};
  }

  private change({ value, message }: Change): boolean {
    if (message) tellCorrected(message, 1);
    if (value === undefined || value === this.quantity) return false;
    this.quantity = value;
    this.isOpen = true;
    this.corrected = '';
    return true;
  }

  private report = (): void => {
    clearTimeout(this.quiet);
    if (!this.isOpen) return;
    this.isOpen = false;
    this.known = this.quantity;
    tell(this.owner, this.quantity);
    this.ask();
  };

  private ask(): void {
    this.isAsked = this.owner.onChange !== undefined;
    this.redraw();
  }

  /** Reports once the user has come to rest. */
  private reportSoon(): void {
    clearTimeout(this.quiet);
    const wait = this.owner.isSetTimeout ? QUIET : this.repeat ? REPEAT * 2 : 0;
    if (wait) this.quiet = setTimeout(this.report, wait);
    else this.report();
  }

  /** What the field shows counts, and the owner hears of it at once. */
  take = (): void => {
    if (this.typed !== null) {
      const change = this.read(this.owner);
      this.typed = null;
      if (this.change(change)) this.added();
      this.ask();
    }
    this.report();
  };

  private step(way: Way): boolean {
    if (!this.mayChange()) return false;
    const { owner } = this;
    if (owner.onlyEvent) {
      this.isOpen = true;
      this.reportSoon();
      return false;
    }
    const isChanged = this.change(stepQuantity(this.quantity, way, rulesOf(owner), unitOf(owner)));
    if (isChanged) this.reportSoon();
    this.redraw();
    return isChanged;
  }

  press(way: Way): void {
    if (this.typed === null) {
      if (this.step(way) && way === 'add') this.added();
    } else if (way === 'sub') {
      this.typed = null;
      this.ask();
    } else if (this.mayChange()) {
      this.take();
    }
  }

  /** A slow finger presses once. A button that is held longer goes on until it is let go. */
  hold(way: Way): void {
    const isStep = this.typed === null && !this.owner.onlyEvent;
    this.press(way);
    if (!isStep) return;
    this.release();
    this.repeat = setTimeout(() => {
      this.repeat = setInterval(() => {
        if (!this.step(way)) this.release();
      }, REPEAT);
    }, STAY);
  }

  release = (): void => {
    clearInterval(this.repeat);
    this.repeat = undefined;
  };

  /** Whether the field may be typed in. */
  focus(): boolean {
    if (this.owner.onlyEvent) tell(this.owner, this.quantity);
    else if (this.mayChange()) {
      this.typed ??= String(this.quantity);
      this.redraw();
      return true;
    }
    return false;
  }

  type(text: string): void {
    const shown = this.typed ?? String(this.quantity);
    if (this.mayChange()) this.typed = numberText(text, shown, inputDigits(rulesOf(this.owner)));
    this.redraw();
  }
}
