import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { pagedList } from '@/core/flow/pagedList';
import { num } from '@/core/utils/read';
import { SearchBar } from '@/kit/fields/SearchBar';
import { ListRow } from '@/kit/lists/ListRow';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { Overlay } from '@/kit/overlays/Overlay';
import { SheetHead } from '@/kit/overlays/Sheet';
import { pageStyles } from '@/kit/pageStyles';
import { useRedraw } from '@/kit/useRedraw';
import type { Branch } from '@/services/customers/dealings';
import { SupplierStoreService } from '@/services/customers/supplierStore';

interface BranchChooserProps {
  /** The chosen branch's id; 0: all. */
  chosen: number;
  close: () => void;
  choose: (branchId: number) => void;
}

function BranchChooser({ chosen, close, choose }: BranchChooserProps) {
  const redraw = useRedraw();
  const [list] = useState(() =>
    pagedList<Branch, string>({
      query: '',
      load: (keyword, pageIndex, pageSize, answer) =>
        SupplierStoreService.getDealingStypePage({ keyword, pageIndex, pageSize }, answer),
      changed: redraw,
    }),
  );
  useEffect(() => {
    list.refresh();
    return list.close;
  }, [list]);
  const row = (branch: Partial<Branch>) => (
    <ListRow
      title={branch.stypeName}
      accessory={num(branch.sid) === chosen ? 'check' : 'none'}
      onPress={() => {
        close();
        choose(num(branch.sid));
      }}
    />
  );
  return (
    <View style={[pageStyles.flex1, pageStyles.bgWhite]}>
      <SheetHead title="选择分支机构" close={close} />
      <SearchBar placeholder="可通过分支机构名称筛选" onPress={(text) => list.refresh(text.trim())} />
      <RefreshListView
        list={list}
        shape="rows"
        emptyText="没有符合条件的分支机构"
        renderHeader={list.query ? null : row({ stypeName: '所有分支机构' })}
        renderItem={({ item }) => row(item)}
      />
    </View>
  );
}

/** Chooses one of the supplier's branches, whose bills are kept apart. */
export function openBranches(chosen: number, choose: (branchId: number) => void): void {
  const key = Overlay.show(
    <Overlay.PullView side="right">
      <BranchChooser chosen={chosen} close={() => Overlay.hide(key)} choose={choose} />
    </Overlay.PullView>,
  );
}
