import { useState } from 'react';
import { InputRow } from '@/kit/fields/InputRow';
import { Overlay } from '@/kit/overlays/Overlay';
import { SheetFrame } from '@/kit/overlays/Sheet';
import { Toast } from '@/kit/overlays/Toast';

interface AddViewProps {
  isNew: boolean;
  /** The name so far. */
  name: string;
  save: (name: string, close: () => void) => void;
}

function AddView({ isNew, name: former, save, close }: AddViewProps & { close: () => void }) {
  const [name, setName] = useState(former);
  const confirm = () => {
    if (name.trim()) save(name.trim(), close);
    else Toast.message('名称不能为空！');
  };
  return (
    <SheetFrame
      title={isNew ? '添加商品类型' : '修改商品类型'}
      close={close}
      buttons={[{ text: '取消' }, { text: '确定', main: true, press: confirm }]}
    >
      <InputRow title="类型名称" isLast value={name} placeholder="请输入类型名称" onChangeText={setName} />
    </SheetFrame>
  );
}

/** Asks for the name of a gift type. */
export function openTypeName(props: AddViewProps): void {
  const key = Overlay.show(
    <Overlay.PullView>
      <AddView {...props} close={() => Overlay.hide(key)} />
    </Overlay.PullView>,
  );
}
