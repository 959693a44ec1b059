import { Dimensions, StyleSheet } from 'react-native';
import { lineAbove, lineBelow, sheetOnUse, theme } from '@/kit/theme';

/** The look that all sheets and popovers share. */
export const overlayStyles = sheetOnUse(() => {
  const half = Dimensions.get('window').width / 2;
  return StyleSheet.create({
    // sheets
    titleCont: { ...lineBelow, flexDirection: 'row', alignItems: 'center', height: 50 },
    title: { flex: 1, marginLeft: 50 },
    close: { width: 50, height: 50, alignItems: 'center', justifyContent: 'center' },
    cont: { flex: 1, padding: 10 },
    main: { padding: 10 },
    footer: { ...lineAbove, flexDirection: 'row', alignItems: 'center', paddingVertical: 10, paddingHorizontal: 5 },
    footerBtn: { flex: 1, minHeight: 35, marginHorizontal: 5 },
    footerBox: { flexDirection: 'row', backgroundColor: theme.cardColor },
    // popover menus
    copyPopover: { paddingHorizontal: 14, backgroundColor: theme.toastColor },
    copyItem: {
      minWidth: 60,
      paddingVertical: 11,
      borderBottomWidth: theme.hairline,
      borderBottomColor: theme.toastLineColor,
    },
    copyItemLast: { borderBottomWidth: 0 },
    activeMenuPopover: { minWidth: 120, paddingHorizontal: 12, backgroundColor: theme.cardColor },
    activeMenuItem: { ...lineBelow, flexDirection: 'row', alignItems: 'center', minHeight: theme.touchSize },
    activeMenuItemLast: { borderBottomWidth: 0 },
    // code card
    codeShadow: {
      alignItems: 'center',
      gap: 12,
      padding: 20,
      borderRadius: theme.cardRadius,
      backgroundColor: theme.cardColor,
    },
    codeShadowImage: { width: half, height: half },
    codeShadowText: { width: half },
  });
});
