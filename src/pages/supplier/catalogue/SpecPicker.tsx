import { ScrollView, StyleSheet, View } from 'react-native';
import { getImageUrl } from '@/core/utils/images';
import { ChoseItem } from '@/kit/fields/ChoseItem';
import { ChosenFrame } from '@/kit/fields/ChosenFrame';
import { Label } from '@/kit/Label';
import { Placeholder } from '@/kit/lists/Placeholder';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { Imager } from '@/kit/pictures/Imager';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import type { SpecGroup, SpecValue } from '@/services/goods/management';

interface SpecPickerProps {
  groups: readonly SpecGroup[];
  ticked: ReadonlySet<number>;
  onChange: (ticked: Set<number>) => void;
}

/** In what the goods of a product differ. */
export function SpecPicker({ groups, ticked, onChange }: SpecPickerProps) {
  const toggle = ({ id, isInUse }: SpecValue) => {
    if (isInUse) return Toast.message('该规格已使用，不能取消');
    const next = new Set(ticked);
    if (!next.delete(id)) next.add(id);
    onChange(next);
  };
  if (!groups.length) return <Placeholder state="empty" text="暂无可选规格，请在电脑端添加" />;
  return (
    <ScrollView contentContainerStyle={styles.body}>
      {groups.map((group) => (
        <View key={group.name}>
          <Label bold style={styles.name} text={group.name} />
          <View style={pageStyles.choices}>
            {group.specValues.map((value) => {
              const checked = ticked.has(value.id);
              const press = { role: 'checkbox' as const, onPress: () => toggle(value) };
              if (group.showType !== '图片') {
                return <ChoseItem key={value.id} {...press} text={value.value} checked={checked} />;
              }
              return (
                <Touch key={value.id} {...press} aria-checked={checked} aria-label={value.value}>
                  <ChosenFrame chosen={checked} style={styles.tile}>
                    <Imager source={getImageUrl(value.imagePath, 200, 200)} style={styles.picture} />
                    <Label size="sm" align="center" text={value.value} />
                  </ChosenFrame>
                </Touch>
              );
            })}
          </View>
        </View>
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  body: { padding: theme.cardPadding, gap: 18 },
  name: { marginBottom: 6 },
  tile: { width: 72, margin: 4, padding: 5, gap: 4 },
  picture: { width: 60, height: 60 },
});
