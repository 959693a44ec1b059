import { View } from 'react-native';
import { wholesale } from '@/core/context/wholesale';
import { choice } from '@/core/flow/choice';
import type { PageAnswer } from '@/core/flow/pagedList';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { SearchBar } from '@/kit/fields/SearchBar';
import { SearchText } from '@/kit/fields/searchText';
import { Toast } from '@/kit/overlays/Toast';
import { Part } from '@/kit/Part';
import { pageStyles } from '@/kit/pageStyles';
import { CatalogueList, type CatalogueSearch } from './CatalogueList';
import type { ChooseProps } from './Choosing';
import { Goods } from './Goods';
import { scanOnce } from './scanOnce';

interface CatalogueChooserProps<T> {
  load: (search: CatalogueSearch, pageIndex: number, pageSize: number, answer: PageAnswer<T>) => void;
  idOf: (row: T) => number;
  /** What is ticked when it opens. */
  ids?: readonly number[];
  /** 0: any number may be ticked. */
  maxCount?: number;
  hasScan?: boolean;
  /** All that is ticked then; the rows as far as they have been seen. */
  onSave: (ids: number[], rows: T[]) => void;
}

/** The body of a page on which products or goods are ticked. */
export class CatalogueChooser<T extends Omit<Partial<ChooseProps>, 'type'>> extends Part<CatalogueChooserProps<T>> {
  private typed = new SearchText();
  private chosen = choice(this.props.ids ?? [], this.props.idOf);
  private list = this.pagedList<T, CatalogueSearch>({
    query: { keyword: '', categoryId: 0 },
    load: (search, pageIndex, pageSize, answer) =>
      this.props.load(search, pageIndex, pageSize, (...reply) => {
        if (reply[0]) this.chosen.see(reply[1].rows);
        answer(...reply);
      }),
  });

  override componentDidMount() {
    // Prices and stock are written as the site wishes.
    this.withSettings(() => this.list.refresh());
  }

  private search = (text: string) => {
    const keyword = text.trim();
    this.typed.set(keyword);
    this.list.refresh({ keyword, categoryId: 0 });
  };

  private save = () => {
    const { maxCount = 0, onSave } = this.props;
    const { ids, rows } = this.chosen;
    if (maxCount > 0 && ids.length > maxCount) return Toast.message(`最多可选择${maxCount}个商品`);
    onSave(ids, rows);
  };

  override render() {
    const { idOf, hasScan } = this.props;
    const { PriceDigits, QuantityDigits } = wholesale.coreConfig;
    return (
      <View style={pageStyles.flex1}>
        <SearchBar
          typed={this.typed}
          placeholder="商品名称/条码/编号/品牌"
          onPress={this.search}
          onScan={hasScan ? () => scanOnce(this.search) : undefined}
        />
        <CatalogueList
          list={this.list}
          keyExtractor={(row) => String(idOf(row))}
          renderItem={({ item }) => (
            <Goods
              {...item}
              type="choose"
              optional
              isChosen={this.chosen.has(item)}
              priceDigits={PriceDigits}
              quantityDigits={QuantityDigits}
              onClickEvent={() => {
                this.chosen.toggle(item);
                this.redraw();
              }}
            />
          )}
        />
        <FootBar>
          <Button size="lg" type="primary" title="保存" onPress={this.save} />
        </FootBar>
      </View>
    );
  }
}
