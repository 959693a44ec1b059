import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { pickRegion, toRegion } from '@/components/places/RegionPicker';
import { type Data, type Done, isLost } from '@/core/answer';
import { storePictures } from '@/core/http/upload';
import { type AreaNode, loadAreas } from '@/core/site/loaders';
import { Card } from '@/kit/Card';
import { CheckBox } from '@/kit/fields/CheckBox';
import { DateSelect } from '@/kit/fields/DateSelect';
import { Input } from '@/kit/fields/Input';
import { Radio } from '@/kit/fields/Radio';
import { Select } from '@/kit/fields/Select';
import { TextArea } from '@/kit/fields/TextArea';
import { Icon } from '@/kit/Icon';
import { Label, Run } from '@/kit/Label';
import { Onward } from '@/kit/Onward';
import { Part } from '@/kit/Part';
import { pageStyles } from '@/kit/pageStyles';
import { UploadImager } from '@/kit/pictures/UploadImager';
import { Touch } from '@/kit/Touch';
import { lineBelow, sheetOnUse, theme } from '@/kit/theme';
import { forms } from '@/services/orders/forms';
import { type CustomizeField, PlacingService } from '@/services/orders/placing';
import {
  type CustomFieldEntry,
  type CustomForm,
  choiceOf,
  choicesOf,
  getAreaCode,
  getAreaName,
  isPicture,
  renewed,
  toForm,
  withStored,
} from './orderFields';

interface State {
  forms: CustomForm;
  tree: AreaNode[];
}

interface Props {
  /** The fields of an order that is being changed. */
  saved?: readonly Data[];
  /** Something has been typed or chosen. */
  onTyped?: () => void;
}

/**
 * The fields that a site adds to its orders, loaded and shown by themselves. At submission a page asks `formValidate`
 * and then `save`.
 */
export class CustomFields extends Part<Props, State> {
  override state: State = { forms: {}, tree: [] };
  private loaded = false;
  private closePicker = () => {};

  override componentDidMount() {
    this.initCustomizefields();
  }

  override componentDidUpdate({ saved }: Props) {
    const now = this.props.saved;
    if (saved !== now) this.setState(({ forms: form }) => ({ forms: renewed(form, saved, now) }));
  }

  override componentWillUnmount() {
    super.componentWillUnmount();
    this.closePicker();
  }

  private initCustomizefields(done?: Done<unknown>) {
    PlacingService.getOrderCustomizefields(
      this.latest('fields', (ok, datas) => {
        this.loaded = ok;
        if (ok && datas?.length) {
          this.setState({ forms: toForm(datas, this.props.saved) }, () => done?.(true, null));
          loadAreas((got, areas) => got && this.setState({ tree: areas.layers }));
        } else if (ok) done?.(true, null);
        else done?.(false, datas);
      }),
    );
  }

  /** Whether every field passes; the first that doesn't shows its message. */
  formValidate = (): boolean => forms.formValidate(this.state.forms);

  /**
   * Uploads the pictures and answers with the fields as XML, empty when there are none. The order must stop on a
   * refusal; its message is empty when the user has been told.
   */
  save = (done: Done<string>): void => {
    if (this.loaded) return this.send(done);
    // Fields that a bad network withheld may be required.
    this.initCustomizefields((ok, why) => (!ok && isLost(why) ? done(false, String(why)) : this.send(done)));
  };

  private send(done: Done<string>) {
    const form = this.state.forms;
    if (!this.formValidate()) return done(false, '');
    const images = Object.values(form).flatMap((entry) => entry.images);
    storePictures(images, (ok, stored) => {
      if (!ok) return done(false, stored);
      const sent = withStored(form, stored);
      if (forms.formValidate(sent)) done(true, forms.getValueXmls(sent));
      else done(false, '');
    });
  }

  private change(key: string, part: Partial<CustomFieldEntry>) {
    this.setState(({ forms: form }) => ({ forms: { ...form, [key]: { ...form[key], ...part } } }));
    this.props.onTyped?.();
  }

  private onTextInputChange = (key: string, value: string) => this.change(key, { value });

  private onChangeChecked(key: string, label: string, checked: boolean) {
    const { field, values } = this.state.forms[key];
    const labels = choicesOf(field).map((choice) => choice[1]);
    const ticked = labels.filter((one) => (one === label ? checked : values.includes(one)));
    this.change(key, { values: ticked, value: ticked.join(',') });
  }

  private onChoseArea(key: string) {
    const [province, city, area] = this.areasOf(this.state.forms[key]);
    this.closePicker = pickRegion(toRegion({ province, city, area }), (areas, tree) => {
      const values = getAreaCode(tree, areas);
      this.change(key, { areas, values, value: values.join(',') });
    });
  }

  private areasOf = ({ areas, values }: CustomFieldEntry): string[] => areas ?? getAreaName(this.state.tree, values);

  private renderControl(key: string, entry: CustomFieldEntry): ReactNode {
    const { field, value, values, images } = entry;
    const { FieldName, FieldType, Placeholder } = field;
    const choices = choicesOf(field);
    switch (FieldType) {
      case 'image':
      case 'file':
        return (
          <UploadImager
            isBase64
            buttonText="添加图片"
            maxCount={field.MaxCount || 1}
            idKey={`${key}_image`}
            selectImages={images}
            onChooseImageCompleted={(all) =>
              this.change(key, { images: all, value: all.map(({ imageUrl }) => imageUrl).join(',') })
            }
          />
        );
      case 'select_area': {
        const names = this.areasOf(entry).join('-');
        return (
          <Touch style={styles.press} onPress={() => this.onChoseArea(key)} aria-label={`${FieldName} ${names}`}>
            <Label
              type={names ? 'default' : 'lightgray'}
              align="right"
              style={pageStyles.flex1}
              text={names || Placeholder || `请选择${FieldName}`}
            />
            <Onward />
          </Touch>
        );
      }
      case 'select_date':
        return (
          <View style={styles.press}>
            <DateSelect
              currentDate={value}
              placeholder={Placeholder || `请选择${FieldName}`}
              onChanged={(date) => this.onTextInputChange(key, date)}
              style={styles.date}
            />
            <Icon icon="calendar" size={18} color={theme.textHint} />
          </View>
        );
      case 'radio':
        return (
          <Radio
            isPeer
            dataOption={choices.map(([id, label]) => ({ id, value: label }))}
            selectedValue={choiceOf(field, value)?.[0]}
            onValueChange={(id) => this.onTextInputChange(key, String(id))}
          />
        );
      case 'checkbox':
        return (
          <View style={styles.boxes}>
            {choices.map(([id, label]) => (
              <CheckBox
                key={id}
                title={label}
                checked={values.includes(label)}
                onChange={(checked) => this.onChangeChecked(key, label, checked)}
              />
            ))}
          </View>
        );
      case 'select':
        return (
          <Select
            value={choiceOf(field, value)?.[1]}
            items={choices.map((choice) => choice[1])}
            pickerTitle={`选择${FieldName}`}
            placeholder={Placeholder || '请选择'}
            bare
            onSelected={(label) => this.onTextInputChange(key, label)}
          />
        );
      case 'textarea':
        return (
          <TextArea
            accessibilityLabel={FieldName}
            placeholder={Placeholder}
            maxLength={250}
            value={value}
            onChangeText={(text) => this.onTextInputChange(key, text)}
          />
        );
      default:
        return (
          <Input
            bare
            accessibilityLabel={FieldName}
            placeholder={Placeholder || '请输入'}
            maxLength={200}
            returnKeyType="next"
            value={value}
            onChangeText={(text) => this.onTextInputChange(key, text)}
          />
        );
    }
  }

  override render() {
    const entries = Object.entries(this.state.forms);
    if (!entries.length) return null;
    return (
      <Card>
        {entries.map(([key, entry], at) => (
          <View
            key={key}
            style={[
              isBlock(entry.field) ? styles.block : pageStyles.formItem,
              at === entries.length - 1 && styles.last,
            ]}
          >
            <Label style={styles.title}>
              {entry.field.FieldName}
              {Number(entry.field.IsRequired) === 1 ? <Run type="danger"> *</Run> : null}
            </Label>
            {this.renderControl(key, entry)}
          </View>
        ))}
      </Card>
    );
  }
}

/** Controls that stand under their title instead of beside it. */
const isBlock = (field: CustomizeField) =>
  isPicture(field) || ['radio', 'checkbox', 'textarea'].includes(field.FieldType ?? '');

const styles = sheetOnUse(() =>
  StyleSheet.create({
    block: { ...lineBelow, gap: 6, padding: theme.cardPadding },
    last: { borderBottomWidth: 0 },
    title: { flexShrink: 0, maxWidth: '50%', marginRight: 8 },
    press: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 6, minHeight: theme.rowHeight },
    date: { flex: 1, textAlign: 'right' },
    boxes: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 20, rowGap: 20, paddingVertical: 12 },
  }),
);
