import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { writeAction } from '@/core/flow/write';
import { CallOnceInInterval } from '@/core/utils/press';
import { Button } from '@/kit/Button';
import { TextArea } from '@/kit/fields/TextArea';
import { Label, Run } from '@/kit/Label';
import { Overlay } from '@/kit/overlays/Overlay';
import { Toast } from '@/kit/overlays/Toast';
import { sheetOnUse } from '@/kit/theme';
import { InteractionService } from '@/services/feed/interaction';

/** What is being written: a comment on a post, or an answer. */
export interface ReplyTo {
  interactionId: number;
  /** Above 0: an answer to that comment. */
  commentId?: number;
  /** The reply that is answered; 0 where it is the comment itself. */
  parentId?: number;
  /** Who is answered. */
  publisher?: string;
}

export interface ReplyViewProps extends ReplyTo {
  /** Hears what has been saved; its owner then closes the sheet. */
  callback?: (saved: ReplyTo) => void;
}

const LONGEST = 200;
const EMPTY = '请输入评论内容';

/** The sheet in which a comment or a reply is written. */
export function ReplyView({ callback, ...to }: ReplyViewProps) {
  const { interactionId, commentId = 0, parentId, publisher } = to;
  const [content, setContent] = useState('');
  const [isSaving, setSaving] = useState(false);
  const [action] = useState(() => writeAction(setSaving));

  const save = () => {
    if (!content) return void Toast.message(EMPTY);
    action.run((end) => {
      const done = (ok: boolean, answer: unknown) => {
        end(ok);
        if (!ok) return void (answer && Toast.error(String(answer)));
        Toast.success('发布成功！');
        callback?.(to);
      };
      if (commentId > 0)
        InteractionService.addInteractionCommentReply({ interactionId, commentId, parentId, content }, done);
      else InteractionService.addInteractionComment(interactionId, content, done);
    });
  };

  return (
    <View style={styles.sheet}>
      {commentId > 0 ? <Label bold>回复{publisher || '评论者'}</Label> : null}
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
        <Label type="lightgray" size="sm" number wrap>
          <Run type="danger">{content.length}</Run>/{LONGEST}
        </Label>
        <Button
          type="primary"
          title="发布"
          disabled={isSaving}
          onPress={() => CallOnceInInterval.onPress(save)}
          style={styles.button}
        />
      </View>
    </View>
  );
}

/** Opens the sheet; it closes once the text has been saved, and `saved` runs. */
export function openReply(to: ReplyTo, saved?: (to: ReplyTo) => void): void {
  const callback = (what: ReplyTo) => {
    Overlay.hide(key);
    saved?.(what);
  };
  const key = Overlay.show(
    <Overlay.PullView>
      <ReplyView {...to} callback={callback} />
    </Overlay.PullView>,
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    sheet: { gap: 10, paddingTop: 15, paddingHorizontal: 15, paddingBottom: 10 },
    input: { minHeight: 150, paddingVertical: 10 },
    foot: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
    button: { minWidth: 88 },
  }),
);
