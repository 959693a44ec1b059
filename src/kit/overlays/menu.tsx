import { StyleSheet, type View } from 'react-native';
import { Icon } from '@/kit/Icon';
import type { IconName } from '@/kit/iconTable';
import { Label } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { Overlay } from './Overlay';
import { overlayStyles } from './overlayStyles';

export interface MenuItem {
  icon?: IconName;
  text: string;
  press?: () => void;
}

/** A small menu beside the control that opens it; an entry closes it. `inset` moves it in from the control's end. */
export function openMenu(control: View | null, items: readonly MenuItem[], inset = 0): void {
  control?.measureInWindow((x, y, width, height) => {
    const key = Overlay.show(
      <Overlay.PopoverView
        fromBounds={{ x, y, width: width - inset, height }}
        direction="down"
        align="end"
        directionInsets={0}
        popoverStyle={overlayStyles.activeMenuPopover}
      >
        {items.map(({ icon, text, press }, at) => (
          <Touch
            key={text}
            role="menuitem"
            style={[overlayStyles.activeMenuItem, at === items.length - 1 && overlayStyles.activeMenuItemLast]}
            onPress={() => {
              Overlay.hide(key);
              press?.();
            }}
          >
            {icon ? <Icon icon={icon} size={18} color={theme.textSecond} style={styles.icon} /> : null}
            <Label text={text} />
          </Touch>
        ))}
      </Overlay.PopoverView>,
    );
  });
}

const styles = StyleSheet.create({ icon: { marginRight: 8 } });
