import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { WriteAction } from '@/core/flow/write';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { pageStyles } from '@/kit/pageStyles';
import { ScrollView } from '@/platform/scroll';

interface EditorFrameProps {
  /** Of the main button. */
  title?: string;
  /** The same while it is saved. */
  running?: string;
  saving: WriteAction;
  /** Without it there is no button: the form can only be read. */
  save?: () => void;
  /** Another button, before the main one. */
  side?: ReactNode;
  children: ReactNode;
}

/** A form over its main button. While it is sent, nothing can be changed. */
export const EditorFrame = ({
  title = '保存',
  running = '保存中……',
  saving,
  save,
  side,
  children,
}: EditorFrameProps) => (
  <>
    <ScrollView style={pageStyles.flex1} keyboardShouldPersistTaps="handled">
      <View style={pageStyles.cards} pointerEvents={saving.busy ? 'none' : 'auto'}>
        {children}
      </View>
    </ScrollView>
    {save ? (
      <FootBar>
        {side}
        <Button
          size="lg"
          type="primary"
          title={saving.running ? running : title}
          disabled={saving.busy}
          onPress={save}
        />
      </FootBar>
    ) : null}
  </>
);
