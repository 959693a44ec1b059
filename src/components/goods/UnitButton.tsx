import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { ChoseItem } from '@/kit/fields/ChoseItem';
import { Icon } from '@/kit/Icon';
import { Label, Run } from '@/kit/Label';
import { Overlay } from '@/kit/overlays/Overlay';
import { still } from '@/kit/still';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import type { AuxiliaryUnit } from '@/models/goods/prices';
import { unitRate } from './rules';

interface UnitButtonProps {
  units: readonly AuxiliaryUnit[];
  /** The base unit, and the one in use with its rate. */
  unit?: string;
  auxUnit?: string;
  translated?: number;
  onChangeUnit?: (name: string, translated: number) => void;
}

/** The unit in use; pressed, it offers the others. */
export const UnitButton = still(function UnitButton({
  units,
  unit,
  auxUnit,
  translated = 1,
  onChangeUnit,
}: UnitButtonProps) {
  const button = useRef<View>(null);
  const open = () =>
    button.current?.measureInWindow((x, y, width, height) => {
      const choose = (name: string, rate: number) => {
        Overlay.hide(key);
        // The goods may have been read anew since: `still` calls its latest handler.
        if (rate !== translated) onChangeUnit?.(name, rate);
      };
      const key = Overlay.show(
        <Overlay.PopoverView
          name="选择单位"
          fromBounds={{ x, y, width, height }}
          direction="down"
          align="start"
          directionInsets={4}
        >
          <View role="radiogroup" aria-label="单位" style={styles.menu}>
            {units.map((each) => {
              const { Name = '', Translated = 1 } = each;
              const rate = unitRate(each, units, unit);
              return (
                <ChoseItem
                  key={`${Name} ${Translated}`}
                  checked={Translated === translated}
                  onPress={() => choose(Name, Translated)}
                  text={
                    <Label type={Translated === translated ? 'accent' : 'default'} size="sm">
                      {Name}
                      {rate ? <Run size="xxs"> {rate}</Run> : null}
                    </Label>
                  }
                />
              );
            })}
          </View>
        </Overlay.PopoverView>,
      );
    });

  return (
    <Touch
      ref={button}
      onPress={open}
      aria-label={`单位：${auxUnit}`}
      aria-haspopup="dialog"
      reach={{ top: 8, bottom: 8, left: 4, right: 4 }}
      style={styles.button}
    >
      <Label size="sm" text={auxUnit} />
      <Icon icon="down" size={14} color={theme.textSecond} />
    </Touch>
  );
});

const styles = sheetOnUse(() =>
  StyleSheet.create({
    button: {
      flexDirection: 'row',
      alignItems: 'center',
      height: 28,
      paddingLeft: 12,
      paddingRight: 6,
      borderRadius: 14,
      backgroundColor: theme.groundColor,
    },
    menu: { flexDirection: 'row', flexWrap: 'wrap', padding: 6 },
  }),
);
