import { useCallback, useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { ChoseItem } from '@/kit/fields/ChoseItem';
import { Label } from '@/kit/Label';
import { Placeholder } from '@/kit/lists/Placeholder';
import { Overlay } from '@/kit/overlays/Overlay';
import { SheetFrame } from '@/kit/overlays/Sheet';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import type { TagGroup } from '@/services/customers/customerList';
import { SupplierStoreService } from '@/services/customers/supplierStore';

interface TagPickerProps {
  /** Whose tags; none for those to search by. */
  storeId?: number;
  tagIds: readonly number[];
  onSave: (ids: number[], names: string[]) => void;
}

function TagPicker({ storeId, tagIds, onSave, close }: TagPickerProps & { close: () => void }) {
  const [groups, setGroups] = useState<TagGroup[]>();
  const [refusal, setRefusal] = useState('');
  const [chosen, setChosen] = useState(() => new Set(tagIds));

  const load = useCallback(() => {
    setRefusal('');
    SupplierStoreService.getStoreWXTagList({ storeId }, (ok, answer) => (ok ? setGroups(answer) : setRefusal(answer)));
  }, [storeId]);
  useEffect(load, [load]);

  const toggle = (id: number) => {
    const next = new Set(chosen);
    if (!next.delete(id)) next.add(id);
    setChosen(next);
  };
  const save = () => {
    const tags = (groups ?? []).flatMap((group) => group.data).filter((tag) => chosen.has(tag.Id));
    onSave(
      tags.map((tag) => tag.Id),
      tags.map((tag) => tag.Name),
    );
    close();
  };

  return (
    <SheetFrame
      title="选择客户标签"
      height="100%"
      close={close}
      // Without the tags nothing can be chosen, and what was chosen must stay.
      buttons={groups && [{ text: '确定', main: true, press: save }]}
    >
      {groups?.length ? (
        <ScrollView contentContainerStyle={styles.body}>
          {groups.map((group) => (
            <View key={group.name}>
              <Label bold style={styles.name} text={group.name} />
              <View style={pageStyles.choices}>
                {group.data.map((tag) => (
                  <ChoseItem
                    key={tag.Id}
                    role="checkbox"
                    text={tag.Name}
                    checked={chosen.has(tag.Id)}
                    onPress={() => toggle(tag.Id)}
                  />
                ))}
              </View>
            </View>
          ))}
        </ScrollView>
      ) : refusal ? (
        <Placeholder state="failed" text={refusal} again={load} />
      ) : (
        <Placeholder state={groups ? 'empty' : 'loading'} text="暂无客户标签" />
      )}
    </SheetFrame>
  );
}

/** Lets the user choose customer tags; hands on ids and names in one order. */
export function openTagPicker(props: TagPickerProps): void {
  const key = Overlay.show(
    <Overlay.PullView side="right" style={styles.sheet}>
      <TagPicker {...props} close={() => Overlay.hide(key)} />
    </Overlay.PullView>,
  );
}

const styles = StyleSheet.create({
  sheet: { width: '100%' },
  body: { padding: theme.cardPadding, gap: 18 },
  name: { marginBottom: 6 },
});
