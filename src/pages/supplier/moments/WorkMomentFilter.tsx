import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Button } from '@/kit/Button';
import { CheckBox } from '@/kit/fields/CheckBox';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { Overlay } from '@/kit/overlays/Overlay';
import { pageStyles } from '@/kit/pageStyles';
import { lineAbove, theme } from '@/kit/theme';
import { hiddenKinds, KINDS } from './kinds';

/** Which kinds of moments are shown on this device. */
function WorkMomentFilter({ onFilter }: { onFilter: (hidden: string) => void }) {
  const [hidden, setHidden] = useState(() => new Set(hiddenKinds.read().split(',').filter(Boolean)));
  const flip = (code: string) => {
    const next = new Set(hidden);
    if (!next.delete(code)) next.add(code);
    setHidden(next);
  };
  const isAll = hidden.size === 0;
  const confirmFilter = () => {
    const codes = KINDS.flatMap(([code]) => (hidden.has(code) ? [code] : [])).join(',');
    hiddenKinds.keep(codes);
    onFilter(codes);
  };
  return (
    <View style={styles.box}>
      <Label size="lg" bold align="center" role="heading" style={styles.title} text="设置查看类型" />
      <ScrollView style={pageStyles.flex1}>
        {KINDS.map(([code, name]) => (
          <ListRow
            key={code}
            title={name}
            onPress={() => flip(code)}
            accessory="none"
            detail={<CheckBox aria-label={name} checked={!hidden.has(code)} onChange={() => flip(code)} />}
          />
        ))}
      </ScrollView>
      <View style={styles.foot}>
        <CheckBox
          title={isAll ? '取消全选' : '全选'}
          checked={isAll}
          onChange={() => setHidden(new Set(isAll ? KINDS.map(([code]) => code) : []))}
        />
        <Button type="primary" title="确定" onPress={confirmFilter} />
      </View>
    </View>
  );
}

/** Opens the choice; `onFilter` hears the hidden kinds. */
export function openMomentFilter(onFilter: (hidden: string) => void): void {
  const taken = (hidden: string) => {
    Overlay.hide(key);
    onFilter(hidden);
  };
  const key = Overlay.show(
    <Overlay.View overlayOpacity={0.5}>
      <WorkMomentFilter onFilter={taken} />
    </Overlay.View>,
  );
}

const styles = StyleSheet.create({
  box: {
    width: '80%',
    height: '50%',
    minHeight: 380,
    borderRadius: theme.cardRadius,
    overflow: 'hidden',
    backgroundColor: theme.cardColor,
  },
  title: { paddingVertical: 14 },
  foot: {
    ...lineAbove,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    padding: theme.cardPadding,
  },
});
