import { useEffect } from 'react';
import { StyleSheet, useWindowDimensions } from 'react-native';
import { type Flag, isOff, isOn } from '@/core/utils/read';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { sheetOnUse } from '@/kit/theme';
import { registerMessengers, type Shared, share } from './share';

export interface ShareViewProps extends Shared {
  /** The messengers are offered unless they are switched off … */
  hasWX?: Flag;
  hasWXZone?: Flag;
  hasQQ?: Flag;
  hasQQZone?: Flag;
  /** … the rest only when it is switched on. */
  haslink?: Flag;
  hasPoster?: Flag;
  hasSaveImg?: Flag;
  sharePoster?: () => void;
  shareSave?: () => void;
}

const shareList = [
  { key: 'wx', text: '微信好友', icon: 'share_wx', shown: (has: ShareViewProps) => !isOff(has.hasWX) },
  { key: 'wx_zone', text: '微信朋友圈', icon: 'share_pyq', shown: (has: ShareViewProps) => !isOff(has.hasWXZone) },
  { key: 'qq', text: 'QQ好友', icon: 'share_qq', shown: (has: ShareViewProps) => !isOff(has.hasQQ) },
  { key: 'qq_zone', text: 'QQ空间', icon: 'share_zone', shown: (has: ShareViewProps) => !isOff(has.hasQQZone) },
  { key: 'link', text: '复制链接', icon: 'share_link', shown: (has: ShareViewProps) => isOn(has.haslink) },
  { key: 'poster', text: '分享海报', icon: 'share_img', shown: (has: ShareViewProps) => isOn(has.hasPoster) },
  { key: 'saveImg', text: '保存图片', icon: 'share_save', shown: (has: ShareViewProps) => isOn(has.hasSaveImg) },
] as const;

/** The ways to share, as cells for a row that wraps. */
export function ShareView(props: ShareViewProps) {
  const { width } = useWindowDimensions();
  useEffect(registerMessengers, []);

  const press = (key: (typeof shareList)[number]['key']) => {
    if (key === 'poster') props.sharePoster?.();
    else if (key === 'saveImg') props.shareSave?.();
    else share[key](props);
  };

  return shareList
    .filter(({ shown }) => shown(props))
    .map(({ key, text, icon }) => (
      <Touch key={key} onPress={() => press(key)} style={[styles.cell, { width: (width - 20) / 4 }]}>
        <Icon icon={icon} size={40} />
        <Label size="xs" text={text} />
      </Touch>
    ));
}

const styles = sheetOnUse(() => StyleSheet.create({ cell: { alignItems: 'center', gap: 6, paddingVertical: 12 } }));
