import { StyleSheet } from 'react-native';
import { footerInset } from '@/core/utils/device';
import { sheetOnUse, theme } from './theme';

/** Styles that pages share; a page puts its own after them. */
export const pageStyles = sheetOnUse(() => {
  // Pages end above the system's buttons; the ground of footers and white pages reaches down behind them.
  const inset = footerInset();
  const foot = { marginBottom: -inset, paddingBottom: inset };
  // Large letters make a footer higher.
  const inFoot = { minHeight: theme.footerHeight + inset, paddingTop: 4, paddingBottom: inset + 4 };
  const line = { borderColor: theme.hairlineColor, borderTopWidth: theme.hairline };
  return StyleSheet.create({
    // device
    iosXAdjustFooter: foot,
    // grounds and layout
    container: { ...foot, flex: 1, backgroundColor: theme.cardColor },
    bgGray: { backgroundColor: theme.groundColor },
    bgWhite: { backgroundColor: theme.cardColor },
    flex1: { flex: 1 },
    // a record in a list of cards
    listCard: {
      marginHorizontal: theme.cardGap,
      marginBottom: theme.cardGap,
      borderRadius: theme.cardRadius,
      overflow: 'hidden',
      backgroundColor: theme.cardColor,
    },
    // form rows
    formItem: {
      flexDirection: 'row',
      alignItems: 'center',
      minHeight: theme.rowHeight,
      paddingHorizontal: theme.cardPadding,
      borderBottomWidth: theme.hairline,
      borderBottomColor: theme.hairlineColor,
    },
    /** The name in front of its field. */
    formName: { width: 84 },
    // footers
    footer: {
      ...line,
      ...foot,
      flexDirection: 'row',
      alignItems: 'center',
      ...inFoot,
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
