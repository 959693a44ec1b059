import { formatFloat, toFloat } from '@/core/utils/numbers';
import { currency, deducts, type SaleTerms, takesMoney } from './prices';

export interface PriceFigures {
  price?: number | string;
  /** A price in points. */
  grade?: number;
  /** The money that points may pay, and how many points that takes. */
  diPrice?: number;
  diGrade?: number;
  /** Written after the figures. */
  priceText?: string;
  /** The price is the upper end of a range. */
  isMax?: boolean | number;
  priceDigits?: number;
  enableZero?: boolean | number;
}

/** Which of a goods' figures count under its terms of sale. */
export const saleFigures = (terms: SaleTerms, price = 0, points = 0, deduction = 0) => ({
  price: takesMoney(terms) ? price : 0,
  grade: terms.saleMode ? points : 0,
  diPrice: deducts(terms) ? deduction : 0,
});

/** A piece of a figure; small ones stand back behind the amount. */
interface FigureRun {
  text: string;
  small?: boolean;
}

interface Figure {
  isMoney: boolean;
  /** A mark in front. */
  badge?: string;
  runs: FigureRun[];
}

/** An amount as it is read: sign and decimals small, the whole part large. */
function moneyRuns(price: unknown, digits: number, before = ''): FigureRun[] {
  const [whole, decimals] = String(formatFloat(Math.max(0, toFloat(price, 6)), digits)).split('.');
  const runs: FigureRun[] = [{ text: before + currency(), small: true }, { text: whole }];
  return decimals ? [...runs, { text: `.${decimals}`, small: true }] : runs;
}

/** What a price says, figure by figure. */
export function priceFigures(from: PriceFigures): Figure[] {
  const { price, grade = 0, diPrice = 0, diGrade = 0, priceText, isMax, priceDigits = 2, enableZero = true } = from;
  const amount = toFloat(price);
  const hasZero = Boolean(enableZero) && !(toFloat(grade) > 0 || toFloat(diPrice) > 0);
  // Beside a money price the other figures are small; alone they are the price.
  const small = amount > 0 || Boolean(enableZero);
  const figures: Figure[] = [];
  const add = (...runs: FigureRun[]) => figures.push({ isMoney: false, runs });

  if (amount > 0 || (amount === 0 && hasZero)) {
    figures.push({ isMoney: true, runs: moneyRuns(price, priceDigits, isMax ? '~ ' : '') });
  }
  if (grade > 0) add({ text: `${amount > 0 ? '+' : ''}${grade}`, small }, { text: '积分', small: true });
  if (diGrade > 0) add({ text: ` 抵扣${diGrade}积分`, small });
  else if (diPrice > 0) {
    const text = moneyRuns(diPrice, priceDigits).map((run) => run.text);
    figures.push({ isMoney: false, badge: '抵', runs: [{ text: text.join(''), small }] });
  }
  if (priceText) add({ text: ` ${priceText}`, small });
  return figures;
}
