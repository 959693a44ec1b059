import type { ReactNode, Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import type { SelectImage } from '@/core/utils/fileUtils';
import { Label, Run } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { UploadImager, type UploadImagerProps } from '@/kit/pictures/UploadImager';
import { still } from '@/kit/still';
import { lineBelow, sheetOnUse, theme } from '@/kit/theme';
import { Input, type InputProps } from './Input';
import { NumberInput, type NumberInputProps } from './NumberInput';
import { TextArea, type TextAreaProps } from './TextArea';

interface RowProps {
  title: string;
  required?: boolean;
  /** The last row of a card has no line below it. */
  isLast?: boolean;
}

interface TypedProps extends RowProps {
  /** Behind the value: a unit, the scanner. */
  side?: ReactNode;
}

const Typed = ({ title, required, isLast, side, children }: TypedProps & { children: ReactNode }) => (
  <ListRow title={title} required={required} bottomSeparator={isLast ? 'none' : 'indent'}>
    <View style={[styles.side, side ? styles.code : null]}>
      {children}
      {side}
    </View>
  </ListRow>
);

interface InputRowProps extends TypedProps, Omit<InputProps, 'size' | 'style'> {}

/** A row of a form whose value is typed, at the right end. */
export const InputRow = still(({ title, required, isLast, side, ...input }: InputRowProps) => (
  <Typed title={title} required={required} isLast={isLast} side={side}>
    <Input bare aria-label={title} {...input} style={styles.input} />
  </Typed>
));

interface NumberRowProps extends TypedProps, Omit<NumberInputProps, 'size' | 'style'> {}

/** The same for a price, an amount, a rate or a weight. */
export const NumberRow = still(({ title, required, isLast, side, ...input }: NumberRowProps) => (
  <Typed title={title} required={required} isLast={isLast} side={side}>
    <NumberInput bare aria-label={title} {...input} style={styles.input} />
  </Typed>
));

interface TextRowProps extends RowProps, Omit<TextAreaProps, 'style'> {
  ref?: Ref<TextArea>;
}

/** A row of a form for a long text: it stands under its title. */
export const TextRow = still(({ title, required, isLast, ...text }: TextRowProps) => (
  <View style={[styles.text, !isLast && styles.line]}>
    <Label>
      {title}
      {required ? <Run type="danger"> *</Run> : null}
    </Label>
    <TextArea autoExpanding aria-label={title} {...text} style={styles.area} />
  </View>
));

interface PicturesRowProps extends RowProps, Omit<UploadImagerProps, 'onChooseImageCompleted' | 'selectImages'> {
  images: readonly SelectImage[];
  onChange: (images: SelectImage[]) => void;
}

/** A row of a form for pictures: they stand under its title. */
export const PicturesRow = ({ title, required, isLast, images, onChange, ...grid }: PicturesRowProps) => (
  <View style={[styles.text, !isLast && styles.line]}>
    <Label>
      {title}
      {required ? <Run type="danger"> *</Run> : null}
    </Label>
    <UploadImager
      maxCount={9}
      buttonText="添加图片"
      {...grid}
      selectImages={images}
      onChooseImageCompleted={onChange}
    />
  </View>
);

const styles = sheetOnUse(() => {
  const bare = { borderWidth: 0, backgroundColor: 'transparent', paddingHorizontal: 0 };
  return StyleSheet.create({
    side: { flex: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-end', gap: 8 },
    // What is scanned has room for its 13 digits beside a long title.
    code: { minWidth: 140 },
    // The whole height takes the press.
    input: { minHeight: theme.rowHeight, marginVertical: -8 },
    text: { marginHorizontal: theme.cardPadding, paddingVertical: 10 },
    line: lineBelow,
    area: { ...bare, minHeight: 60, paddingVertical: 4, outlineWidth: 0, outlineStyle: 'solid' },
  });
});
