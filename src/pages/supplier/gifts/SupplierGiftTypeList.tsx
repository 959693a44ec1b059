import { BasePage, type FrameState } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { ListRow } from '@/kit/lists/ListRow';
import { SearchedList } from '@/kit/lists/SearchedList';
import { SwipeCard } from '@/kit/lists/SwipeCard';
import { Toast } from '@/kit/overlays/Toast';
import { SupplierMallService } from '@/services/goods/supplierMall';
import { openTypeName } from './AddView';
import { deleteAfterAsking } from './giftSteps';

interface GiftType {
  Id: number;
  TypeName?: string;
}

/** The names by which orders call what is given along. */
export default class SupplierGiftTypeList extends BasePage {
  private writing = this.writeAction();
  private list = this.pagedList<GiftType, string>({
    query: '',
    load: (keyword, pageIndex, pageSize, answer) =>
      SupplierMallService.getGiftTypePages({ keyword, pageIndex, pageSize }, answer),
  });

  override state: FrameState = { pageTitle: '商品类型', menuRightIcon: 'add' };

  override onRightPress() {
    this.edit();
  }

  private edit = ({ Id = 0, TypeName = '' }: Partial<GiftType> = {}) =>
    openTypeName({
      isNew: !Id,
      name: TypeName,
      save: (name, close) =>
        this.writing.run((end) => {
          const done = (ok: boolean, message: unknown) => {
            end(false);
            this.refresh();
            if (!ok) return Toast.error(String(message));
            close();
            Toast.success(Id ? '修改成功' : '添加成功！');
          };
          if (Id) SupplierMallService.updateGiftType(Id, name, done);
          else SupplierMallService.addGiftType(name, done);
        }),
    });

  private remove = ({ Id }: GiftType) =>
    deleteAfterAsking('类型', this.writing, (done) => SupplierMallService.deleteGiftType(Id, done), this.refresh);

  override _render() {
    return (
      <SearchedList
        list={this.list}
        placeholder="按类型名称查询"
        emptyText="暂无类型"
        keyExtractor={({ Id }) => String(Id)}
        renderItem={({ item }) => (
          <SwipeCard
            actions={[
              { title: '修改', onPress: () => this.edit(item) },
              { title: '删除', danger: true, onPress: () => this.remove(item) },
            ]}
          >
            <Card>
              <ListRow title={item.TypeName} bottomSeparator="none" onPress={() => this.edit(item)} />
            </Card>
          </SwipeCard>
        )}
      />
    );
  }
}
