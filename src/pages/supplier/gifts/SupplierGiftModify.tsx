import { type Done, found } from '@/core/answer';
import { wholesale } from '@/core/context/wholesale';
import { mayBeDone } from '@/core/flow/lookFirst';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { editedRecord } from '@/frame/editedRecord';
import { Button } from '@/kit/Button';
import { SwitchBar } from '@/kit/bars/SwitchBar';
import { Card } from '@/kit/Card';
import { EditorFrame } from '@/kit/EditorFrame';
import { NumberRow, TextRow } from '@/kit/fields/InputRow';
import { ListRow } from '@/kit/lists/ListRow';
import { Toast } from '@/kit/overlays/Toast';
import type { GiftDetail } from '@/services/goods/gifts';
import { SupplierMallService } from '@/services/goods/supplierMall';
import { askToDelete } from './giftSteps';

interface Form {
  gift?: GiftDetail;
  name: string;
  stock: number | null;
  isOn: boolean;
  remark: string;
}
type State = FrameState & Form;

/** Changes a gift, or takes it off the list. */
export default class SupplierGiftModify extends BasePage<State> {
  private giftId = this.getNavigationParams<'SupplierGiftModify'>().giftId ?? 0;
  private saving = this.writeAction();
  /** Orders take from its stock. */
  private gift = editedRecord<GiftDetail, Form>({
    ...this.pageHooks,
    name: `gift ${this.giftId}`,
    read: (done) => SupplierMallService.getGiftDetail(this.giftId, found('赠品不存在', done)),
    toForm: (gift) => {
      const { Name: name = '', Stock: stock = null, Remark: remark = '' } = gift;
      return { gift, name, stock, remark, isOn: gift.Status === 1 };
    },
    form: () => this.state,
    fill: (part) => this.setState(part as Form),
    written: ({ name, stock, isOn, remark }) => ({ name, stock, isOn, remark, gift: 0 }),
  });

  override state: State = { pageTitle: '修改赠品', name: '', stock: null, isOn: false, remark: '' };

  override _componentDidMount() {
    this.withSettings();
    this.refresh();
  }

  override refresh() {
    this.load(this.gift.read, (form) => this.setState(form));
  }

  protected override isUnsent() {
    return this.gift.isChanged();
  }

  private save = () => {
    const { name, stock, isOn, remark } = this.state;
    if (!name.trim()) return Toast.message('请输入赠品名称');
    if (!stock || stock < 0) return Toast.message('请输入库存数量');
    const gift = { giftId: this.giftId, name, quantity: stock, status: isOn ? 1 : 0, remark } as const;
    const send = (done: Done<unknown>) => SupplierMallService.modifyGift(gift, done);
    this.commit(this.saving, (done) => this.gift.write(send, done), { success: '保存成功！' });
  };

  private remove = () =>
    askToDelete('赠品', () =>
      this.commit(this.saving, (done) => SupplierMallService.deleteGift([this.giftId], mayBeDone(done)), {
        success: '删除成功！',
        failure: '删除失败！',
      }),
    );

  override _render() {
    const { gift, name, stock, isOn, remark } = this.state;
    if (!gift) return null;
    return (
      <EditorFrame
        saving={this.saving}
        save={this.save}
        side={<Button size="lg" title="删除" disabled={this.saving.busy} onPress={this.remove} />}
      >
        <Card>
          <TextRow
            title="赠品名称"
            required
            value={name}
            placeholder="请输入赠品名称"
            onChangeText={(text) => this.setState({ name: text })}
          />
          <ListRow title="品牌" detail={gift.BrandName} placeholder="-" />
          <ListRow title="目录" detail={gift.CateName} placeholder="-" />
          <NumberRow
            title="库存数量"
            required
            value={stock}
            maxLength={10}
            digits={wholesale.coreConfig.QuantityDigits}
            placeholder="请输入库存数量"
            onChange={(count) => this.setState({ stock: count })}
          />
          <ListRow
            title="状态"
            detail={
              <SwitchBar aria-label="状态" value={isOn} onValueChange={(next) => this.setState({ isOn: next })} />
            }
          />
          <TextRow
            title="备注"
            isLast
            value={remark}
            placeholder="请输入备注"
            onChangeText={(text) => this.setState({ remark: text })}
          />
        </Card>
      </EditorFrame>
    );
  }
}
