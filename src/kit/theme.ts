import { Dimensions, PixelRatio, Platform, StyleSheet } from 'react-native';
import { startProperties } from '@/platform/host';

/** Every colour that has more than one use, by its name. Another brand is another three of them. */
const [brand, brandDeep, brandTint] = ['#D93A25', '#C2301D', '#FDECE9'];
const [red, green, blue, amber] = ['#D8291F', '#1F7A4D', '#2B6BD8', '#9A5B00'];
const [ink, ink2, ink3, ink4] = ['#1F2329', '#646A73', '#6F7580', '#B0B5BD'];
const [white, field, ground, line] = ['#FFFFFF', '#F7F8FA', '#F4F5F7', '#EBEDF0'];

/** Makes every text of the app larger or smaller; phones do so by themselves, browsers as the page around the app says. */
const SCALE = Number(startProperties().letters ?? 1);
const font = (size: number) => Math.round(size * SCALE);

/** The look in one place. Pages read these values; none stands in a page. */
const defaultTheme = {
  // brand
  primaryColor: brand,
  primaryTint: brandTint,
  primaryOnTint: brandDeep,
  secondaryColor: brandTint,
  inviteColor: brand,
  // meaning
  priceColor: red,
  successColor: green,
  successTint: '#E8F5EE',
  linkColor: blue,
  linkTint: '#F0F5FE',
  warningColor: amber,
  warningTint: '#FFF4DE',
  // text
  textColor: ink,
  textSecond: ink2,
  textHint: ink3,
  textDisabled: ink4,
  textInverse: white,
  // grounds
  groundColor: ground,
  cardColor: white,
  fieldColor: field,
  hairlineColor: line,
  overlayColor: '#000000',
  floatShadow: '0 4px 16px rgba(31, 35, 41, 0.16)',
  // measures
  hairline: StyleSheet.hairlineWidth,
  cardRadius: 10,
  cardPadding: 12,
  cardGap: 10,
  rowHeight: 44,
  buttonHeight: 40,
  touchSize: 44,
  titleBarHeight: 48,
  tabsHeight: 45,
  tabBarHeight: 60,
  footerHeight: 56,
  headingHeight: 44,
  categoryWidth: 84,
  // texts; phones have one font, browsers would take the digits from another one than the Chinese
  fontFamily: Platform.select({
    web: '-apple-system, "Segoe UI", Roboto, "Noto Sans CJK SC", "Microsoft YaHei", sans-serif',
  }),
  labelDefaultColor: ink,
  labelDangerColor: red,
  labelSuccessColor: green,
  labelWarningColor: amber,
  labelGrayColor: ink2,
  labelLightGrayColor: ink3,
  labelLinkColor: blue,
  labelWhiteColor: white,
  labelAccentColor: brandDeep,
  labelOffColor: ink4,
  labelFontSizeClock: font(44),
  labelFontSizeHero: font(30),
  labelFontSizeXXL: font(22),
  labelFontSizeXL: font(18),
  labelFontSizeLG: font(16),
  labelFontSizeMD: font(15),
  labelFontSizeSM: font(13),
  labelFontSizeXS: font(12),
  labelFontSizeXXS: font(11),
  // form controls
  radioCheckedTintColor: brand,
  radioUncheckedTintColor: ink4,
  inputColor: field,
  inputBorderColor: line,
  // ground of a group buy's price
  groupBuyColor: '#BF5410',
  // sold share of an offer
  progressTrackColor: '#FDE0DA',
  progressColor: '#FFB3A5',
  progressTextColor: '#8C2318',
  // toast
  toastColor: 'rgba(31, 35, 41, 0.92)',
  toastTextColor: white,
  toastLineColor: 'rgba(255, 255, 255, 0.25)',
  toastFontSize: font(15),
  toastBorderRadius: 10,
  toastIconWidth: 32,
  toastIconHeight: 32,
  toastIconTintColor: white,
  toastPaddingHorizontal: 18,
  toastPaddingVertical: 12,
  toastScreenPadding: 36,
  // stepper
  stepperColor: ground,
  stepperBorderColor: line,
  stepperBorderWidth: 0,
  stepperBorderRadius: 14,
  stepperTextColor: ink,
  stepperFontSize: font(15),
  stepperValueMinWidth: 36,
  stepperValuePaddingHorizontal: 4,
  stepperButtonWidth: 28,
  stepperButtonHeight: 28,
  stepperBtnTextColor: ink,
  stepperBtnFontSize: font(18),
  stepperDisabledOpacity: 0.4,
};

export type Theme = typeof defaultTheme;

const themes: Record<string, Partial<Theme>> = { default: defaultTheme };

/** The theme in force: one record whose values are read when a control is drawn. */
export const theme: Theme = { ...defaultTheme };

/** Chosen once, at start-up; a name that is not known leaves the default look. */
export function selectTheme(name: string): void {
  Object.assign(theme, defaultTheme, themes[name]);
}

/** How much larger a phone's setting may make the letters: rows and buttons hold no larger ones. */
export const MOST_ENLARGED = 1.5;

/** How much larger the letters are. For what is as large as a text without holding it. */
export const enlarged = () => SCALE * Math.min(PixelRatio.getFontScale(), MOST_ENLARGED);

/** Figures that stand under one another line up. */
export const tabular = { fontVariant: ['tabular-nums' as const] };

/** A hairline between what stands under one another. */
export const lineAbove = { borderTopWidth: theme.hairline, borderTopColor: theme.hairlineColor };
export const lineBelow = { borderBottomWidth: theme.hairline, borderBottomColor: theme.hairlineColor };

let { width } = Dimensions.get('window');
const turnSteps = new Set<() => void>();
Dimensions.addEventListener('change', ({ window }) => {
  if (window.width === width) return;
  width = window.width;
  for (const step of turnSteps) step();
});

/** Runs a step whenever the window has another width: the device was turned, or the app stands beside another one. */
export function onTurn(step: () => void): () => void {
  turnSteps.add(step);
  return () => turnSteps.delete(step);
}

/**
 * A style sheet that is built when the first control is drawn: only then the theme and the device's measures are
 * settled. A window of another width has another one.
 */
export function sheetOnUse<T extends object>(create: () => T): T {
  let sheet: T | undefined;
  let madeFor = 0;
  return new Proxy({} as T, {
    get: (_, name) => {
      if (!sheet || madeFor !== width) sheet = create();
      madeFor = width;
      return Reflect.get(sheet, name);
    },
  });
}
