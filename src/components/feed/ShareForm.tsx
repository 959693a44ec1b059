import type { ReactNode } from 'react';
import { Dimensions, ScrollView, StyleSheet, View } from 'react-native';
import type { SelectImage } from '@/core/utils/fileUtils';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { Card } from '@/kit/Card';
import { TextArea } from '@/kit/fields/TextArea';
import { pageStyles } from '@/kit/pageStyles';
import { UploadImager } from '@/kit/pictures/UploadImager';
import { sheetOnUse, theme } from '@/kit/theme';
import { MOST_PICTURES } from '@/models/feed/pictures';

interface ShareFormProps {
  images: SelectImage[];
  content: string;
  placeholder: string;
  isSaving: boolean;
  onImages: (images: SelectImage[]) => void;
  onContent: (content: string) => void;
  onSave: () => void;
  /** What else belongs to what is shared. */
  children: ReactNode;
}

/** The side of a picture's square: three stand in a row. */
export const tileSide = (): number =>
  (Dimensions.get('window').width - 2 * theme.cardGap - 2 * theme.cardPadding - 31) / 3;

/** The page on which pictures and a text are put together to be shared. */
export function ShareForm(props: ShareFormProps) {
  const { images, content, placeholder, isSaving, onImages, onContent, onSave, children } = props;
  const side = tileSide();
  return (
    <View style={pageStyles.flex1}>
      <ScrollView
        // What is on its way doesn't change any more, and no other page comes between it and its outcome.
        pointerEvents={isSaving ? 'none' : 'auto'}
        style={pageStyles.flex1}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={pageStyles.cards}
      >
        <Card inside>
          <UploadImager
            maxCount={MOST_PICTURES}
            selectImages={images}
            idKey="share"
            buttonText="添加图片"
            buttonStyle={{ width: side, height: side }}
            onChooseImageCompleted={onImages}
          />
          <TextArea
            showCount
            maxLength={200}
            placeholder={placeholder}
            value={content}
            onChangeText={onContent}
            style={styles.text}
          />
        </Card>
        {children}
      </ScrollView>
      <FootBar>
        <Button size="lg" type="primary" title={isSaving ? '发布中……' : '发布'} disabled={isSaving} onPress={onSave} />
      </FootBar>
    </View>
  );
}

const styles = sheetOnUse(() => StyleSheet.create({ text: { marginTop: 12, minHeight: 110 } }));
