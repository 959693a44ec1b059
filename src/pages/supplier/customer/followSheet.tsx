import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { NO_REPLY_TEXT } from '@/core/answer';
import { writeAction } from '@/core/flow/write';
import type { SelectImage } from '@/core/utils/fileUtils';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { TextRow } from '@/kit/fields/InputRow';
import { PullPicker } from '@/kit/fields/pickers';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { openSheet } from '@/kit/overlays/Sheet';
import { Toast } from '@/kit/overlays/Toast';
import { UploadImager } from '@/kit/pictures/UploadImager';
import { theme } from '@/kit/theme';
import { SupplierStoreService } from '@/services/customers/supplierStore';

interface FollowSheetProps {
  storeId: number;
  storeName: string;
  /** A record has come, or may have. */
  added: () => void;
}

interface PickRowProps {
  title: string;
  items: { Id: number; name: string }[];
  id: number;
  choose: (id: number) => void;
}

const PickRow = ({ title, items, id, choose }: PickRowProps) => {
  const names = items.map((one) => one.name);
  const at = items.findIndex((one) => one.Id === id);
  return (
    <ListRow
      title={`${title}：`}
      detail={names[at]}
      placeholder="请选择"
      onPress={() => PullPicker.show(`选择${title}`, names, at, (_, chosen) => choose(items[chosen].Id))}
    />
  );
};

function FollowForm({ storeId, storeName, added, close }: FollowSheetProps & { close: () => void }) {
  const [types, setTypes] = useState<{ Id: number; name: string }[]>([]);
  const [contacts, setContacts] = useState<{ Id: number; name: string }[]>([]);
  const [followType, setType] = useState(0);
  const [contactId, setContact] = useState(0);
  const [images, setImages] = useState<SelectImage[]>([]);
  const [content, setContent] = useState('');
  const [isSaving, setSaving] = useState(false);
  const [write] = useState(() => writeAction(setSaving));

  useEffect(() => {
    let isHere = true;
    SupplierStoreService.getFollowTypeList(
      (ok, rows) => ok && isHere && setTypes(rows.map(({ Id, TypeName }) => ({ Id, name: TypeName }))),
    );
    SupplierStoreService.getFollowContactList(
      storeId,
      (ok, rows) => ok && isHere && setContacts(rows.map(({ Id, Name }) => ({ Id, name: Name }))),
    );
    return () => {
      isHere = false;
    };
  }, [storeId]);

  const save = () => {
    if (!followType) return void Toast.message('请选择跟进类型', 2);
    write.run((end) =>
      SupplierStoreService.saveFollowRecord({ storeId, contactId, followType, content, images }, (ok, answer) => {
        end(ok);
        if (ok || answer === NO_REPLY_TEXT) added();
        if (!ok) return void Toast.error(String(answer) || '添加失败！', 1);
        Toast.message('添加成功！', 1);
        close();
      }),
    );
  };

  return (
    <>
      <ListRow title="跟进客户：" detail={storeName} />
      <PickRow title="跟进联系人" items={contacts} id={contactId} choose={setContact} />
      <PickRow title="跟进类型" items={types} id={followType} choose={setType} />
      <View style={styles.pictures}>
        <UploadImager
          maxCount={6}
          buttonText="添加图片"
          selectImages={[...images]}
          onChooseImageCompeleted={(all) => setImages([...all])}
        />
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
      <FootBar>
        <Button
          type="primary"
          size="lg"
          title={isSaving ? '正在保存...' : '添加'}
          disabled={write.busy}
          onPress={save}
        />
      </FootBar>
    </>
  );
}

/** Lets staff note what they did with a customer. */
export const openFollowSheet = (props: FollowSheetProps): void =>
  void openSheet({ title: '添加跟进记录', render: (close) => <FollowForm {...props} close={close} /> });

const styles = StyleSheet.create({ pictures: { gap: 6, padding: theme.cardPadding, paddingBottom: 0 } });
