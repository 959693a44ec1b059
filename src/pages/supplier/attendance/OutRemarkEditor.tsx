import { useState } from 'react';
import { View } from 'react-native';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { TextArea } from '@/kit/fields/TextArea';
import { overlayStyles } from '@/kit/overlays/overlayStyles';
import { openSheet } from '@/kit/overlays/Sheet';
import { Toast } from '@/kit/overlays/Toast';

interface OutRemarkEditorProps {
  remark: string;
  callback: (remark: string) => void;
}

function OutRemarkEditor({ remark, callback }: OutRemarkEditorProps) {
  const [text, setText] = useState(remark);
  const confirm = () => (text ? callback(text) : Toast.message('请输入外出打卡备注'));
  return (
    <>
      <View style={overlayStyles.main}>
        <TextArea
          autoFocus
          showCount
          maxLength={200}
          value={text}
          onChangeText={setText}
          placeholder="请输入外出打卡备注"
          style={{ minHeight: 150 }}
        />
      </View>
      <FootBar>
        <Button type="primary" size="lg" title="确定" onPress={confirm} />
      </FootBar>
    </>
  );
}

/** Lets the user write what a punch outside the office is for. */
export function editOutRemark(remark: string, taken: (remark: string) => void): void {
  openSheet({
    title: '外出打卡备注',
    render: (close) => (
      <OutRemarkEditor
        remark={remark}
        callback={(text) => {
          close();
          taken(text);
        }}
      />
    ),
  });
}
