import { CheckBox } from '@/kit/fields/CheckBox';
import { SearchedList } from '@/kit/lists/SearchedList';
import { SheetFrame } from '@/kit/overlays/Sheet';
import { Part } from '@/kit/Part';
import { pageStyles } from '@/kit/pageStyles';
import { StoreProfileService } from '@/services/account/profile';

interface Scope {
  Id: number;
  Name: string;
}

interface Props {
  /** What is chosen already: ids and names in one order. */
  ids: readonly string[];
  names: readonly string[];
  profileToken: string;
  onClosed: () => void;
  onSaved: (ids: string[], names: string[]) => void;
}

interface State {
  /** Names by id, in the order of choosing. */
  chosen: ReadonlyMap<string, string>;
}

/** The panel in which a store ticks what it deals in. */
export class BusinessScopeChooser extends Part<Props, State> {
  override state: State = {
    chosen: new Map(this.props.ids.map((id, at) => [id, this.props.names[at] ?? ''])),
  };

  private list = this.pagedList<Scope, string>({
    query: '',
    load: (keyword, pageIndex, pageSize, done) =>
      StoreProfileService.getBusinessScopeList({ token: this.props.profileToken, keyword, pageIndex, pageSize }, done),
  });

  override componentDidMount() {
    this.list.refresh();
  }

  private tick = ({ Id, Name }: Scope, checked: boolean) => {
    const chosen = new Map(this.state.chosen);
    if (checked) chosen.set(String(Id), Name);
    else chosen.delete(String(Id));
    this.setState({ chosen });
  };

  private save = () => {
    const { chosen } = this.state;
    const loaded = this.list.state.rows.map(({ Id, Name }) => [String(Id), Name] as const);
    const ticked = loaded.filter(([id]) => chosen.has(id));
    // The loaded rows go first, and know their names best.
    const all = new Map([...ticked, ...chosen, ...ticked]);
    this.props.onSaved([...all.keys()], [...all.values()]);
  };

  override render() {
    const { chosen } = this.state;
    return (
      <SheetFrame
        title="选择经营范围"
        height="100%"
        close={this.props.onClosed}
        buttons={[{ text: '确定', main: true, press: this.save }]}
      >
        <SearchedList
          list={this.list}
          placeholder="输入关键字搜索"
          emptyText="暂无经营范围"
          renderItem={({ item }) => (
            <CheckBox
              title={item.Name}
              checked={chosen.has(String(item.Id))}
              onChange={(checked) => this.tick(item, checked)}
              style={pageStyles.formItem}
            />
          )}
        />
      </SheetFrame>
    );
  }
}
