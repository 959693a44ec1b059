import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { getAreaCode, getAreaName } from '@/components/orders/orderFields';
import { toRegion, useRegionPicker } from '@/components/places/RegionPicker';
import { type AreaNode, loadAreas } from '@/core/site/loaders';
import { ids } from '@/core/utils/read';
import { ChoseItem } from '@/kit/fields/ChoseItem';
import { pickDate } from '@/kit/fields/DateSelect';
import { InputRow, TextRow } from '@/kit/fields/InputRow';
import { Select } from '@/kit/fields/Select';
import { Label, Run } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { Overlay } from '@/kit/overlays/Overlay';
import { pageStyles } from '@/kit/pageStyles';
import { UploadImager } from '@/kit/pictures/UploadImager';
import { lineBelow, theme } from '@/kit/theme';
import type { ProfileField } from '@/services/account/profile';
import { BusinessScopeChooser } from './BusinessScopeChooser';
import { type Entry, hasExpiry, keyOf, toggled } from './profileForm';

interface Props {
  field: ProfileField;
  entry: Entry;
  profileToken: string;
  change: (part: Partial<Entry>) => void;
}

const Block = ({ title, required, children }: { title: string; required: boolean; children: ReactNode }) => (
  <View style={styles.block}>
    <Label>
      {title}
      {required ? <Run type="danger"> *</Run> : null}
    </Label>
    {children}
  </View>
);

interface ValueProps {
  title: string;
  required: boolean;
  value: string;
  placeholder: string;
  onChanged: (value: string) => void;
}

/** Licences are valid for so many years. */
const LONGEST = 50;

const DayRow = ({ value, onChanged, ...row }: ValueProps) => (
  <ListRow {...row} detail={value} onPress={() => pickDate('day', value, onChanged, LONGEST)} />
);

/** The form sends a region by its codes. */
function AreaRow({ value, onChanged, ...row }: ValueProps) {
  const [tree, setTree] = useState<AreaNode[]>([]);
  const pickRegion = useRegionPicker();
  useEffect(() => loadAreas((ok, areas) => ok && setTree(areas.layers)), []);
  const names = getAreaName(tree, value.split('-'));
  const [province, city, area] = names;
  const pick = () =>
    pickRegion(toRegion({ province, city, area }), (next, listed) => {
      setTree(listed);
      onChanged(getAreaCode(listed, next, 1).join('-'));
    });
  return <ListRow {...row} detail={names.join('-')} onPress={pick} />;
}

function openScopes({ entry, profileToken, change }: Props): void {
  const close = () => Overlay.hide(key);
  const key = Overlay.show(
    <Overlay.PullView side="right" style={styles.panel}>
      <BusinessScopeChooser
        ids={ids(entry.value)}
        names={entry.names}
        profileToken={profileToken}
        onClosed={close}
        onSaved={(chosen, names) => {
          change({ value: chosen.join(','), names });
          close();
        }}
      />
    </Overlay.PullView>,
  );
}

/** One field of the profile, as the server defines it. */
export function ProfileFieldRow(props: Props) {
  const { field, entry, change } = props;
  const { Name: name, InputType: type = 'text', Items: items = [], Placeholder: hint } = field;
  const { value } = entry;
  const row = { title: name, required: Number(field.Required) === 1 };
  const placeholder = hint || `请选择${name}`;
  const set = (next: string) => change({ value: next });

  switch (type) {
    case 'image':
    case 'file':
      return (
        <>
          <Block {...row}>
            <UploadImager
              isBase64
              buttonText="添加图片"
              idKey={`${keyOf(field)}_image`}
              maxCount={field.MaxCount || 1}
              selectImages={entry.images}
              onChooseImageCompleted={(images) => change({ images })}
            />
          </Block>
          {hasExpiry(field) ? (
            <DayRow
              title="到期日期"
              required={row.required}
              value={entry.time}
              placeholder={`请选择${name}到期日期`}
              onChanged={(time) => change({ time })}
            />
          ) : null}
        </>
      );
    case 'select_business':
      return (
        <ListRow {...row} detail={entry.names.join(',')} placeholder={placeholder} onPress={() => openScopes(props)} />
      );
    case 'select_area':
      return <AreaRow {...row} value={value} placeholder={placeholder} onChanged={set} />;
    case 'select_date':
      return <DayRow {...row} value={value} placeholder={placeholder} onChanged={set} />;
    case 'radio':
    case 'checkbox':
      return (
        <Block {...row}>
          <View style={pageStyles.choices}>
            {items.map((item) => (
              <ChoseItem
                key={item.value}
                role={type}
                text={item.text}
                checked={type === 'radio' ? value === item.value : ids(value).includes(item.value)}
                onPress={() => set(type === 'radio' ? item.value : toggled(field, value, item.value))}
              />
            ))}
          </View>
        </Block>
      );
    case 'select':
      return (
        <ListRow {...row}>
          <Select
            bare
            value={items.find((item) => item.value === value)?.text}
            items={items.map((item) => item.text)}
            placeholder={hint || '请选择'}
            pickerTitle={`选择${name}`}
            onSelected={(_, at) => set(items[at].value)}
          />
        </ListRow>
      );
    case 'textarea':
      return <TextRow {...row} value={value} maxLength={250} placeholder={hint} onChangeText={set} />;
    default:
      return (
        <InputRow
          {...row}
          value={value}
          maxLength={200}
          placeholder={hint || `请输入${name}`}
          returnKeyType="next"
          blurOnSubmit={false}
          onChangeText={set}
        />
      );
  }
}

const styles = StyleSheet.create({
  panel: { width: '100%' },
  block: { ...lineBelow, gap: 8, padding: theme.cardPadding },
});
