import { StyleSheet, View } from 'react-native';
import type { Done } from '@/core/answer';
import { type ListPage, ListStatus } from '@/core/flow/pagedList';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage, type PageProps } from '@/frame/BasePage';
import { Label } from '@/kit/Label';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import type { DasCustomer } from '@/services/figures/das';
import { CustomerCard } from './CustomerCard';

interface Kind<T> {
  title: string;
  ask: (query: { pageIndex: number; pageSize: number }, done: Done<ListPage<T>>) => void;
  /** Above the list; the count is known once the first page has come. */
  head: (count: number) => string;
  facts: (customer: T) => (readonly [name: string, value: string | number])[];
}

/** Customers by what they do in the mall; each leads to its visits. */
export class DasCustomerPage<T extends DasCustomer> extends BasePage {
  private kind: Kind<T>;
  private list = this.pagedList<T, null>({
    query: null,
    load: (_, pageIndex, pageSize, answer) => this.kind.ask({ pageIndex, pageSize }, answer),
  });

  constructor(props: PageProps, kind: Kind<T>) {
    super(props);
    this.kind = kind;
    this.state = { pageTitle: kind.title };
  }

  override _render() {
    const { rows, refreshStatus, total } = this.list.state;
    const isKnown = rows.length > 0 || refreshStatus === ListStatus.empty;
    return (
      <View style={pageStyles.flex1}>
        {isKnown ? <Label type="gray" size="sm" number style={styles.head} text={this.kind.head(total)} /> : null}
        <RefreshListView
          list={this.list}
          keyExtractor={({ userId }) => String(userId)}
          renderItem={({ item }) => (
            <CustomerCard
              customer={item}
              facts={this.kind.facts(item)}
              onPress={() => NavigateHelper.navigate('SupplierDasVisitDetail', item)}
            />
          )}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({ head: { padding: theme.cardPadding, paddingBottom: theme.cardGap } });
