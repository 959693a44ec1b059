import { StyleSheet } from 'react-native';
import { footerInset } from '@/core/utils/device';
import { lineAbove, lineBelow, sheetOnUse, theme } from './theme';

/** Styles that pages share; a page puts its own after them. */
export const pageStyles = sheetOnUse(() => {
  // Pages end above the system's buttons; the ground of footers and white pages reaches down behind them.
  const inset = footerInset();
  const foot = { marginBottom: -inset, paddingBottom: inset };
  // Large letters make a footer higher.
  const inFoot = { minHeight: theme.footerHeight + inset, paddingTop: 4, paddingBottom: inset + 4 };
  return StyleSheet.create({
    // device
    iosXAdjustFooter: foot,
    // grounds and layout
    container: { ...foot, flex: 1, backgroundColor: theme.cardColor },
    bgGray: { backgroundColor: theme.groundColor },
    bgWhite: { backgroundColor: theme.cardColor },
    flex1: { flex: 1 },
    shrink: { flexShrink: 1 },
    /** What stands side by side. */
    line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
    /** The same where it belongs together, as an icon and its text. */
    pair: { flexDirection: 'row', alignItems: 'center', gap: 6 },
    /** Around several `ChoseItem`s. */
    choices: { flexDirection: 'row', flexWrap: 'wrap', marginHorizontal: -4 },
    /** Around cards that stand under one another. */
    cards: { gap: theme.cardGap, padding: theme.cardGap },
    // a list of records, and a record in it
    cardList: { paddingTop: theme.cardGap },
    listCard: {
      marginHorizontal: theme.cardGap,
      marginBottom: theme.cardGap,
      borderRadius: theme.cardRadius,
      overflow: 'hidden',
      backgroundColor: theme.cardColor,
    },
    // form rows
    formItem: {
      ...lineBelow,
      flexDirection: 'row',
      alignItems: 'center',
      minHeight: theme.rowHeight,
      paddingHorizontal: theme.cardPadding,
    },
    /** The name in front of its field. */
    formName: { width: 84 },
    // footers
    footer: {
      ...lineAbove,
      ...foot,
      flexDirection: 'row',
      alignItems: 'center',
      ...inFoot,
      paddingHorizontal: 8,
      backgroundColor: theme.cardColor,
    },
    footerOrder: { ...lineAbove, ...foot, backgroundColor: theme.cardColor },
    /** What is to be paid. With large letters the amount stands under its name: the button would cover it. */
    footerDue: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', marginBottom: 8 },
    footerBtn: { flex: 1, minHeight: 35, marginHorizontal: 5 },
    footerCart: {
      ...lineAbove,
      ...foot,
      flexDirection: 'row',
      alignItems: 'center',
      ...inFoot,
      backgroundColor: theme.cardColor,
    },
    homeTab: { flex: 1, height: theme.tabBarHeight + inset, paddingBottom: inset },
    // foot of a paged list
    loadingView: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      gap: 8,
      minHeight: theme.rowHeight,
    },
  });
});
