import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { type AskedBlock, useAsked } from '@/components/figures/Block';
import { type Done, reading } from '@/core/answer';
import { reporting } from '@/core/feedback';
import { newDocument, type Writing } from '@/core/flow/newDocument';
import { type SheetWrite, sheetWrite } from '@/core/flow/rowActions';
import { forThisLogin } from '@/core/flow/thisLogin';
import { readDate } from '@/core/utils/dates';
import type { SelectImage } from '@/core/utils/fileUtils';
import { ChoiceRow } from '@/kit/fields/ChoiceRow';
import { TextRow } from '@/kit/fields/InputRow';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { tellLost } from '@/kit/overlays/ask';
import { openSheet } from '@/kit/overlays/Sheet';
import { Toast } from '@/kit/overlays/Toast';
import { UploadImager } from '@/kit/pictures/UploadImager';
import { theme } from '@/kit/theme';
import type { FollowRecord } from '@/services/customers/relations';
import { SupplierStoreService } from '@/services/customers/supplierStore';
import { mayBeOwn } from '@/services/identity';
import { ending, orElse } from '@/services/refusals';

interface Named {
  Id: number;
  Name: string;
}

interface FollowSheetProps {
  storeId: number;
  storeName: string;
  /** A record has come, or may have. */
  added: () => void;
}

interface PickRowProps {
  title: string;
  asked: AskedBlock<Named[]>;
  id: number;
  choose: (id: number) => void;
}

const PickRow = ({ title, asked, id, choose }: PickRowProps) => {
  const rows = asked.content ?? [];
  return (
    <ChoiceRow
      title={`${title}：`}
      pickerTitle={`选择${title}`}
      asked={asked}
      items={rows.map(({ Name }) => Name)}
      index={rows.findIndex(({ Id }) => Id === id)}
      onSelected={(at) => choose(rows[at].Id)}
    />
  );
};

interface FormProps extends Omit<FollowSheetProps, 'added'> {
  sending: SheetWrite;
  /** What the button at the foot does, as the form stands. */
  ready: (isWritten: boolean, save: (close: () => void) => void) => void;
}

function FollowForm({ storeId, storeName, sending, ready }: FormProps) {
  const types = useAsked<Named[]>((done) =>
    SupplierStoreService.getFollowTypeList(
      reading((rows) => rows.map(({ Id, TypeName }) => ({ Id, Name: TypeName })), done),
    ),
  );
  const contacts = useAsked<Named[]>((done) => SupplierStoreService.getFollowContactList(storeId, done));
  const [followType, setType] = useState(0);
  const [contactId, setContact] = useState(0);
  const [images, setImages] = useState<SelectImage[]>([]);
  const [content, setContent] = useState('');
  const [records] = useState(() =>
    newDocument<FollowRecord & { Id: number }>({
      name: `follow ${storeId}`,
      newest: (done) =>
        SupplierStoreService.getStoreFollowRecord(
          { storeId },
          // Records have no number: their time tells which have come since.
          reading(
            ({ rows }) => ({ rows: rows.map((row) => ({ ...row, Id: readDate(row.addtime).getTime() || 0 })) }),
            done,
          ),
        ),
    }),
  );

  ready(content !== '' || images.length > 0, (close) => {
    if (!followType) return void Toast.message('请选择跟进类型', 2);
    const type = types.content?.find(({ Id }) => Id === followType)?.Name;
    const writing: Writing<FollowRecord & { Id: number }> = {
      text: `${followType} ${contactId} ${content}`,
      whole: JSON.stringify([followType, contactId, content, images]),
      send: (done) => SupplierStoreService.saveFollowRecord({ storeId, contactId, followType, content, images }, done),
      isIt: ({ Typename, Content, ClerkName }, done) =>
        done(true, Typename === type && Content === content && mayBeOwn(ClerkName)),
    };
    const lost = forThisLogin<never>((_, why) => why && tellLost('跟进记录', why));
    const told = (done: Done<unknown>) =>
      ending('添加成功！', orElse('添加失败！'), (...answer) => {
        if (answer[0] || !sending.isClosed()) return reporting(done)(...answer);
        lost(...answer);
        done(...answer);
      });
    sending.send((done) => records.write(writing, told(done)), close);
  });

  return (
    <>
      <ListRow title="跟进客户：" detail={storeName} />
      <PickRow title="跟进联系人" asked={contacts} id={contactId} choose={setContact} />
      <PickRow title="跟进类型" asked={types} id={followType} choose={setType} />
      <View style={styles.pictures}>
        <UploadImager maxCount={6} buttonText="添加图片" selectImages={images} onChooseImageCompleted={setImages} />
        <Label type="lightgray" size="xs" text="最多上传6张图片，单张最大不超过2M" />
      </View>
      <TextRow
        isLast
        title="跟进描述"
        value={content}
        maxLength={1200}
        placeholder="请输入跟进描述"
        onChangeText={setContent}
      />
    </>
  );
}

/** Lets staff note what they did with a customer. */
export function openFollowSheet({ added, ...of }: FollowSheetProps): void {
  let save = (_close: () => void) => {};
  let isWritten = false;
  const ready: FormProps['ready'] = (...now) => {
    [isWritten, save] = now;
  };
  const sending = sheetWrite((ok, answer) => {
    if (ok || answer) added();
  });
  openSheet({
    title: '添加跟进记录',
    render: () => <FollowForm {...of} sending={sending} ready={ready} />,
    buttons: [{ text: '取消' }, { text: '添加', main: true, press: (close) => save(close) }],
    isUnsent: () => isWritten,
    closing: sending.closed,
  });
}

const styles = StyleSheet.create({ pictures: { gap: 6, padding: theme.cardPadding, paddingBottom: 0 } });
