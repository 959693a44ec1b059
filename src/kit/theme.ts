import { PixelRatio, Platform, StyleSheet } from 'react-native';

/** The look in one place. Pages read these values; none stands in a page. */
const defaultTheme = {
  // brand
  primaryColor: '#D93A25',
  primaryTint: '#FDECE9',
  primaryOnTint: '#C2301D',
  secondaryColor: '#FDECE9',
  inviteColor: '#D93A25',
  // meaning
  priceColor: '#D8291F',
  successColor: '#1F7A4D',
  successTint: '#E8F5EE',
  linkColor: '#2B6BD8',
  linkTint: '#F0F5FE',
  warningColor: '#9A5B00',
  warningTint: '#FFF4DE',
  // text
  textColor: '#1F2329',
  textSecond: '#646A73',
  textHint: '#6F7580',
  textDisabled: '#B0B5BD',
  textInverse: '#FFFFFF',
  // grounds
  groundColor: '#F4F5F7',
  cardColor: '#FFFFFF',
  fieldColor: '#F7F8FA',
  hairlineColor: '#EBEDF0',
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
  // texts; phones have one font, browsers would take the digits from another one than the Chinese
  fontFamily: Platform.select({
    web: '-apple-system, "Segoe UI", Roboto, "Noto Sans CJK SC", "Microsoft YaHei", sans-serif',
  }),
  labelDefaultColor: '#1F2329',
  labelDangerColor: '#D8291F',
  labelSuccessColor: '#1F7A4D',
  labelWarningColor: '#9A5B00',
  labelGrayColor: '#646A73',
  labelLightGrayColor: '#6F7580',
  labelLinkColor: '#2B6BD8',
  labelWhiteColor: '#FFFFFF',
  labelAccentColor: '#C2301D',
  labelOffColor: '#B0B5BD',
  labelFontSizeClock: 44,
  labelFontSizeHero: 30,
  labelFontSizeXXL: 22,
  labelFontSizeXL: 18,
  labelFontSizeLG: 16,
  labelFontSizeMD: 15,
  labelFontSizeSM: 13,
  labelFontSizeXS: 12,
  labelFontSizeXXS: 11,
  // form controls
  radioCheckedTintColor: '#D93A25',
  radioUncheckedTintColor: '#B0B5BD',
  inputColor: '#F7F8FA',
  inputBorderColor: '#EBEDF0',
  // ground of a group buy's price
  groupBuyColor: '#BF5410',
  // sold share of an offer
  progressTrackColor: '#FDE0DA',
  progressColor: '#FFB3A5',
  progressTextColor: '#8C2318',
  // toast
  toastColor: 'rgba(31, 35, 41, 0.92)',
  toastTextColor: '#FFFFFF',
  toastLineColor: 'rgba(255, 255, 255, 0.25)',
  toastFontSize: 15,
  toastBorderRadius: 10,
  toastIconWidth: 32,
  toastIconHeight: 32,
  toastIconTintColor: '#FFFFFF',
  toastPaddingHorizontal: 18,
  toastPaddingVertical: 12,
  toastScreenPadding: 36,
  // stepper
  stepperColor: '#F4F5F7',
  stepperBorderColor: '#EBEDF0',
  stepperBorderWidth: 0,
  stepperBorderRadius: 14,
  stepperTextColor: '#1F2329',
  stepperFontSize: 15,
  stepperValueMinWidth: 36,
  stepperValuePaddingHorizontal: 4,
  stepperButtonWidth: 28,
  stepperButtonHeight: 28,
  stepperBtnTextColor: '#1F2329',
  stepperBtnFontSize: 18,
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

/** How much larger it makes them. For what is as large as a text without holding it. */
export const enlarged = () => Math.min(PixelRatio.getFontScale(), MOST_ENLARGED);

/** Figures that stand under one another line up. */
export const tabular = { fontVariant: ['tabular-nums' as const] };

/**
 * A style sheet that is built when the first control is drawn: only then the theme and the device's measures are
 * settled.
 */
export function sheetOnUse<T extends object>(create: () => T): T {
  let sheet: T | undefined;
  return new Proxy({} as T, {
    get: (_, name) => {
      sheet ??= create();
      return Reflect.get(sheet, name);
    },
  });
}
