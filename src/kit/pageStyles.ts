import { StyleSheet } from 'react-native';
import { footerInset, statusBarHeight } from '@/core/utils/device';
import { sheetOnUse, theme } from './theme';

/** Styles that pages share; a page puts its own after them. */
export const pageStyles = sheetOnUse(() => {
  // Pages end above the system's buttons; a footer's ground reaches down behind them.
  const inset = footerInset();
  const foot = { marginBottom: -inset, paddingBottom: inset };
  const line = { borderColor: theme.hairlineColor, borderTopWidth: theme.hairline };
  return StyleSheet.create({
    // device
    iosAdjustHeader: { paddingTop: statusBarHeight() },
    adjustWhiteStatus: { height: statusBarHeight() },
    iosXAdjustFooter: foot,
    // grounds and layout
    container: { flex: 1, backgroundColor: theme.cardColor },
    bgGray: { backgroundColor: theme.groundColor },
    bgWhite: { backgroundColor: theme.cardColor },
    bgBlack: { backgroundColor: theme.overlayColor },
    flex1: { flex: 1 },
    aligncenter: { alignItems: 'center' },
    flexRow: { flexDirection: 'row' },
    flexWrap: { flexWrap: 'wrap' },
    martop: { marginTop: 5 },
    marginleft: { marginLeft: 10 },
    marginRight: { marginRight: 10 },
    // texts
    ftsm: { fontSize: 12 },
    ftxs: { fontSize: 14 },
    ftmd: { fontSize: 16 },
    ftlg: { fontSize: 18 },
    ftxl: { fontSize: 20 },
    textred: { color: theme.priceColor },
    textblack: { color: theme.textColor },
    textwhite: { color: theme.textInverse },
    textgray: { color: theme.textSecond },
    textlightgray: { color: theme.textHint },
    extends: { color: theme.textSecond, fontSize: 12, lineHeight: 18 },
    outofStock: {
      alignItems: 'center',
      justifyContent: 'center',
      minHeight: 28,
      paddingHorizontal: 10,
      borderRadius: 14,
      backgroundColor: theme.warningTint,
    },
    outofTxtStock: { color: theme.warningColor, fontSize: 12 },
    // form rows
    formItem: {
      flexDirection: 'row',
      alignItems: 'center',
      minHeight: theme.rowHeight,
      paddingHorizontal: theme.cardPadding,
      borderBottomWidth: theme.hairline,
      borderBottomColor: theme.hairlineColor,
    },
    formTitle: { minWidth: 84, height: 35, flexDirection: 'row', alignItems: 'center' },
    formCont: { flex: 1, minWidth: 0, minHeight: 35, justifyContent: 'center' },
    formStatic: { lineHeight: 35, color: theme.textColor, fontSize: theme.labelFontSizeMD },
    customFormName: { color: theme.textColor, fontSize: theme.labelFontSizeMD },
    customFormInput: {
      flex: 1,
      borderWidth: 0,
      outlineWidth: 0,
      outlineStyle: 'solid',
      backgroundColor: 'transparent',
      color: theme.textColor,
      fontSize: theme.labelFontSizeMD,
      textAlign: 'right',
    },
    customFormSelect: { flex: 1, borderWidth: 0, backgroundColor: 'transparent' },
    customFormStaticTxt: { flex: 1, color: theme.textColor, fontSize: theme.labelFontSizeMD, textAlign: 'right' },
    // footers
    footer: {
      ...line,
      ...foot,
      flexDirection: 'row',
      alignItems: 'center',
      height: theme.footerHeight + inset,
      paddingHorizontal: 8,
      backgroundColor: theme.cardColor,
    },
    footerOrder: { ...line, ...foot, backgroundColor: theme.cardColor },
    footerBtn: { flex: 1, minHeight: 35, marginHorizontal: 5 },
    footerCart: {
      ...line,
      ...foot,
      flexDirection: 'row',
      alignItems: 'center',
      height: theme.footerHeight + inset,
      backgroundColor: theme.cardColor,
    },
    homeTab: { flex: 1, height: theme.tabBarHeight + inset, paddingBottom: inset },
    tabBar: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 2 },
    tabBarBadge: { position: 'absolute', top: 3, left: '50%', marginLeft: 6 },
    // code card
    ewmModalCont: { alignItems: 'center', padding: 20 },
    ewmModal: {
      alignItems: 'center',
      gap: 12,
      padding: 24,
      borderRadius: theme.cardRadius,
      backgroundColor: theme.cardColor,
    },
    ewmModalTxt: { color: theme.textSecond, fontSize: 14, lineHeight: 20, textAlign: 'center' },
    ewmIcon: { width: 200, height: 200 },
    ewmModalClose: {
      position: 'absolute',
      top: 4,
      right: 4,
      width: 32,
      height: 32,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: 16,
      backgroundColor: theme.textSecond,
    },
    // loading
    loadCont: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
    loadIconCont: { padding: 14, borderRadius: theme.cardRadius, backgroundColor: theme.cardColor },
    loadIcon: { width: 36, height: 36 },
    // title bar buttons
    headerRight: { paddingRight: 12 },
    navigationBtn: {
      minWidth: theme.touchSize,
      height: theme.touchSize,
      alignItems: 'center',
      justifyContent: 'center',
    },
    // foot of a paged list
    loadingView: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      gap: 8,
      minHeight: theme.rowHeight,
    },
    refreshingText: { color: theme.textSecond, fontSize: 12 },
    footerText: { color: theme.textHint, fontSize: 12 },
    emptyText: { color: theme.textHint, fontSize: 14, textAlign: 'center' },
  });
});
