import { mayBeDone } from '@/core/flow/lookFirst';
import { newDocument, type Writing } from '@/core/flow/newDocument';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { ListRow } from '@/kit/lists/ListRow';
import { SearchedList } from '@/kit/lists/SearchedList';
import { SwipeCard } from '@/kit/lists/SwipeCard';
import { SupplierMallService } from '@/services/goods/supplierMall';
import { everyRow } from '@/services/paged';
import { openTypeName } from './AddView';
import { askToDelete, DELETED } from './giftSteps';

interface GiftType {
  Id: number;
  TypeName?: string;
}

/** The names by which orders call what is given along. */
export default class SupplierGiftTypeList extends BasePage {
  private writing = this.writeAction();
  private types = newDocument<GiftType>({
    name: 'gift type',
    newest: (done) => everyRow(SupplierMallService.getGiftTypePages, done),
  });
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
      save: (name, close) => {
        const writing: Writing<GiftType> = {
          id: Id,
          text: name,
          send: (done) =>
            Id ? SupplierMallService.updateGiftType(Id, name, done) : SupplierMallService.addGiftType(name, done),
          isIt: ({ TypeName: known }, done) => done(true, known === name),
        };
        this.commit(this.writing, (done) => this.types.write(writing, done), {
          success: Id ? '修改成功' : '添加成功！',
          stays: true,
          next: close,
        });
      },
    });

  private remove = ({ Id }: GiftType) =>
    askToDelete('类型', () =>
      this.commit(this.writing, (done) => SupplierMallService.deleteGiftType(Id, mayBeDone(done)), DELETED),
    );

  override _render() {
    return (
      <SearchedList
        list={this.list}
        placeholder="按类型名称查询"
        emptyText="暂无类型"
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
