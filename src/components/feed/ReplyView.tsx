import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Done } from '@/core/answer';
import { sendOnce, writeAction } from '@/core/flow/write';
import { Button } from '@/kit/Button';
import { TextArea } from '@/kit/fields/TextArea';
import { Label } from '@/kit/Label';
import { askToDrop } from '@/kit/overlays/ask';
import { Overlay } from '@/kit/overlays/Overlay';
import { Toast } from '@/kit/overlays/Toast';
import { sheetOnUse } from '@/kit/theme';

interface Writing<T> {
  /** Who is answered. */
  publisher?: string;
  /** What the button says. */
  button: string;
  send: (text: string, done: Done<T>) => void;
  /** The sheet has closed. */
  saved: (text: string, answer: T) => void;
  /** Reads again what stands beneath: refused or without a reply, it may be another by now. */
  renew?: () => void;
}

const LONGEST = 200;
const EMPTY = '请输入评论内容';

function ReplyView<T>({ publisher, button, send, saved, renew, close }: Writing<T> & { close: () => void }) {
  const [content, setContent] = useState('');
  const [isSaving, setSaving] = useState(false);
  const [action] = useState(() => writeAction(setSaving));

  const save = () => {
    if (!content) return void Toast.message(EMPTY);
    const over: Done<T> = (...answer) => {
      if (answer[0]) saved(content, answer[1]);
      else renew?.();
    };
    sendOnce(action, (done: Done<T>) => send(content, done), { over });
  };

  return (
    <Overlay.PullView name={button} onCloseRequest={() => (content && !isSaving ? askToDrop(close) : close())}>
      <View style={styles.sheet}>
        {publisher ? <Label bold>回复{publisher}</Label> : null}
        <TextArea
          autoExpanding
          autoFocus
          maxLength={LONGEST}
          placeholder={EMPTY}
          value={content}
          onChangeText={setContent}
          style={styles.input}
        />
        <View style={styles.foot}>
          <Label type="lightgray" size="sm" number text={`${content.length}/${LONGEST}`} />
          <Button type="primary" title={button} disabled={isSaving} onPress={save} style={styles.button} />
        </View>
      </View>
    </Overlay.PullView>
  );
}

/** The sheet in which a comment or an answer is written; it closes once the text has been saved. */
export function openWriting<T>(writing: Writing<T>): void {
  const close = () => Overlay.hide(key);
  const saved = (text: string, answer: T) => {
    close();
    writing.saved(text, answer);
  };
  const key = Overlay.show(<ReplyView {...writing} saved={saved} close={close} />);
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    sheet: { gap: 10, paddingTop: 15, paddingHorizontal: 15, paddingBottom: 10 },
    input: { minHeight: 150, paddingVertical: 10 },
    foot: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
    button: { minWidth: 88 },
  }),
);
