import { memo, useRef } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewProps } from 'react-native';
import { Icon } from '@/kit/Icon';
import type { IconName } from '@/kit/iconTable';
import { Label } from '@/kit/Label';
import { openMenu } from '@/kit/overlays/menu';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import { useInsets } from '@/platform/insets';
import { PageStatusBar } from './PageStatusBar';

export interface TitleBarMenuItem {
  icon?: IconName;
  text: string;
  pressMenu?: () => void;
}

export interface TitleBarProps extends ViewProps {
  title?: string;
  titleStyle?: StyleProp<TextStyle>;
  /** An empty text leaves the left side free. */
  leftIcon?: IconName | '';
  leftTxt?: string;
  rightIcon?: IconName;
  rightTxt?: string;
  /** With entries, the right button opens them in a menu. */
  rightMenu?: readonly TitleBarMenuItem[];
  pressLeft?: () => void;
  pressRight?: () => void;
}

// What screen readers call a button that is only a picture.
const names: Record<string, string> = {
  back: '返回',
  add: '新增',
  icon_add: '新增',
  fenxiang: '分享',
  share: '分享',
  filter: '筛选',
  filter_on: '筛选',
  icon_set: '设置',
  icon_detail: '详情',
  trash: '删除',
  scan: '扫一扫',
  icon_search: '搜索',
  icon_msg: '消息',
};

export const TitleBar = memo(function TitleBar({
  title,
  titleStyle,
  leftIcon = 'back',
  leftTxt,
  rightIcon,
  rightTxt,
  rightMenu = [],
  pressLeft,
  pressRight,
  style,
  ...others
}: TitleBarProps) {
  const right = useRef<View>(null);
  const { top } = useInsets();

  const open = () =>
    openMenu(
      right.current,
      rightMenu.map(({ icon, text, pressMenu }) => ({ icon, text, press: pressMenu })),
      10,
    );

  return (
    <View {...others} style={[styles.bar, { height: theme.titleBarHeight + top, paddingTop: top }, style]}>
      <PageStatusBar barStyle="light-content" />
      <View style={styles.side}>
        {leftIcon || leftTxt ? (
          <Touch aria-label={leftTxt || names[leftIcon]} style={styles.button} onPress={pressLeft}>
            {leftIcon ? <Icon icon={leftIcon} size={22} color={theme.textInverse} /> : null}
            {leftTxt ? <Label type="white" text={leftTxt} /> : null}
          </Touch>
        ) : null}
      </View>
      <Label
        type="white"
        size="xl"
        bold
        align="center"
        role="heading"
        numberOfLines={1}
        style={[styles.title, titleStyle]}
        text={title}
      />
      <View ref={right} style={[styles.side, styles.right]}>
        {rightTxt || rightIcon ? (
          <Touch
            aria-label={rightTxt || names[rightIcon ?? '']}
            aria-haspopup={rightMenu.length ? 'menu' : undefined}
            aria-pressed={rightIcon === 'filter_on' || undefined}
            style={styles.button}
            onPress={rightMenu.length ? open : pressRight}
          >
            {rightTxt ? <Label type="white" text={rightTxt} /> : null}
            {rightIcon ? <Icon icon={rightIcon} size={22} color={theme.textInverse} /> : null}
          </Touch>
        ) : null}
      </View>
    </View>
  );
});

const styles = sheetOnUse(() =>
  StyleSheet.create({
    bar: { flexDirection: 'row', alignItems: 'center', backgroundColor: theme.primaryColor },
    side: { width: 80, height: theme.titleBarHeight, flexDirection: 'row' },
    right: { justifyContent: 'flex-end' },
    button: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      gap: 5,
      minWidth: theme.touchSize,
      paddingHorizontal: 12,
    },
    title: { flex: 1 },
  }),
);
