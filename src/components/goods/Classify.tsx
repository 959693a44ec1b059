import { createRef } from 'react';
import { ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import type { Done } from '@/core/answer';
import { afterPress } from '@/core/flow/afterPress';
import { type Category, loadCategory } from '@/core/site/loaders';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Placeholder } from '@/kit/lists/Placeholder';
import { Part } from '@/kit/Part';
import { still } from '@/kit/still';
import { Touch } from '@/kit/Touch';
import { lineBelow, sheetOnUse, theme } from '@/kit/theme';
import { type MarkedCategory, markCategory, NO_CATEGORY } from '@/models/goods/categoryTree';

/** What the "special" look reports. */
export interface CategoryChoice {
  categoryId: number;
  categoryName: string;
  /** The names from the top level down, joined by ">" and by ",". */
  categoryText: string;
  categoryValue: string;
}

interface Common {
  /** A first row that stands for all categories, and its name. */
  hasAll?: boolean;
  defaultName?: string;
  categoryId?: number;
  /** Whose categories they are. */
  buyerId?: number;
  style?: StyleProp<ViewStyle>;
}

interface Special extends Common {
  type: 'special';
  onChanged?: (choice: CategoryChoice) => void;
}

interface Normal extends Common {
  type?: 'normal' | 'brand';
  onChanged?: (category: Category) => void;
}

export type ClassifyProps = Normal | Special;

const ROW = 50;

const allOf = (CateName: string): Category => ({ Id: 0, CateName, ParentId: 0, TypeId: 0 });

function toChoice({ Id, CateName }: Category, { chain }: MarkedCategory): CategoryChoice {
  const names = chain.map((category) => category.CateName);
  return { categoryId: Id, categoryName: CateName, categoryText: names.join('>'), categoryValue: names.join(',') };
}

interface State {
  /** The top level, behind the row for all. */
  categorys: Category[];
  categoryId: number;
  marked: MarkedCategory;
  /** They could not be had: the next press asks again. */
  isMissing: boolean;
  /** The mall has none yet. */
  isEmpty: boolean;
}

interface RowProps {
  name: string;
  level: number;
  type: 'normal' | 'brand' | 'special';
  /** The choice is this one, or below it. */
  isMarked: boolean;
  isChosen: boolean;
  /** Only of one that has others below it. */
  isOpen?: boolean;
  onPress: () => void;
}

const Row = still(({ name, level, type, isMarked, isChosen, isOpen, onPress }: RowProps) => {
  const special = type === 'special';
  return (
    <Touch
      role="treeitem"
      aria-selected={isChosen}
      aria-expanded={isOpen}
      onPress={onPress}
      style={[
        styles.row,
        level > 0 && styles.below,
        special && styles.special,
        special && { paddingLeft: [10, 20, 40][level] },
      ]}
    >
      {isChosen && !special ? <View style={styles.bar} /> : null}
      <Label
        type={isChosen ? 'accent' : isMarked || special ? 'default' : 'gray'}
        size="sm"
        bold={isMarked}
        align={special ? 'left' : 'center'}
        numberOfLines={2}
        style={styles.name}
        text={name}
      />
      {special && isChosen ? <Icon icon="check" size={18} color={theme.primaryColor} /> : null}
      {type === 'normal' && level === 1 && isOpen !== undefined ? (
        <Icon
          icon={isOpen ? 'arrow_down' : 'arrow_right'}
          size={12}
          color={isOpen ? theme.primaryColor : theme.textHint}
        />
      ) : null}
    </Touch>
  );
});

/** The mall's categories as a column: up to three levels, of which "brand" shows the first. */
export class Classify extends Part<ClassifyProps, State> {
  override state: State = {
    categorys: [],
    categoryId: this.props.categoryId ?? 0,
    marked: NO_CATEGORY,
    isMissing: false,
    isEmpty: false,
  };
  private column = createRef<ScrollView>();
  private scrolling?: ReturnType<typeof setTimeout>;

  override componentDidMount() {
    this.initCategory(false);
  }

  override componentDidUpdate(before: ClassifyProps) {
    const { buyerId, categoryId = 0 } = this.props;
    if (buyerId !== before.buyerId) {
      this.setState({ categoryId });
      this.initCategory(true);
    } else if (categoryId !== (before.categoryId ?? 0) && categoryId !== this.state.categoryId) {
      this.setCategoryClickById(categoryId);
    }
  }

  override componentWillUnmount() {
    super.componentWillUnmount();
    clearTimeout(this.scrolling);
  }

  private report(category: Category, marked: MarkedCategory) {
    const { props } = this;
    if (props.type === 'special') return props.onChanged?.(toChoice(category, marked));
    // The press marks the category. What it holds is drawn after that, unless another one has been pressed by then.
    afterPress(() => {
      if (this.alive && this.state.categoryId === category.Id) props.onChanged?.(category);
    });
  }

  private initCategory(reload: boolean) {
    const { buyerId = 0, hasAll = true, defaultName = '全部商品' } = this.props;
    const loaded: Done<Category[]> = (ok, answer) => {
      const rows = (ok ? answer : []).filter((row) => row.Id > 0);
      const categorys = hasAll ? [allOf(defaultName), ...rows] : rows;
      const isEmpty = ok && !categorys.length;
      this.setState({ categorys, marked: NO_CATEGORY, isMissing: !ok, isEmpty }, () =>
        this.setCategoryClickById(this.state.categoryId),
      );
    };
    loadCategory(buyerId, reload, this.latest('categories', loaded));
  }

  /** A choice that was not made in the column: its row comes into sight. */
  private setCategoryClickById(categoryId: number) {
    const { categorys, marked } = this.state;
    const next = markCategory(categorys, categoryId, marked);
    this.setState({ categoryId, marked: next });
    const at = categorys.findIndex((row) => row.Id === next.chain[0]?.Id);
    clearTimeout(this.scrolling);
    this.scrolling = setTimeout(() => this.column.current?.scrollTo({ y: Math.max(0, at) * ROW, animated: true }), 500);
  }

  private loadMissing = () => {
    this.setState({ isMissing: false });
    this.initCategory(false);
  };

  private onCategoryClick(category: Category) {
    if (this.state.isMissing) this.loadMissing();
    const marked = markCategory(this.state.categorys, category.Id, this.state.marked);
    this.setState({ categoryId: category.Id, marked });
    this.report(category, marked);
  }

  private renderCategoryItem(category: Category, level: number) {
    const { Id, CateName, Children } = category;
    const { categoryId, marked } = this.state;
    const { type = 'normal' } = this.props;
    const isMarked = Id ? marked.chain[level]?.Id === Id : categoryId === 0;
    const isChosen = Id === categoryId;
    const below = type === 'brand' ? [] : (Children ?? []);
    const isOpen = isMarked && marked.open.has(Id) && below.length > 0;
    return (
      <View key={Id} style={level === 0 && isMarked && styles.branch}>
        <Row
          name={CateName}
          level={level}
          type={type}
          isMarked={isMarked}
          isChosen={isChosen}
          isOpen={below.length ? isOpen : undefined}
          onPress={() => this.onCategoryClick(category)}
        />
        {isOpen ? below.map((child) => this.renderCategoryItem(child, level + 1)) : null}
      </View>
    );
  }

  override render() {
    return (
      <ScrollView
        ref={this.column}
        role="tree"
        aria-label="商品分类"
        showsVerticalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        style={[styles.column, this.props.style]}
      >
        {this.state.categorys.map((category) => this.renderCategoryItem(category, 0))}
        {this.state.isEmpty ? <Placeholder text="暂无商品目录，请在电脑端添加" /> : null}
        {this.state.isMissing ? (
          <Touch onPress={this.loadMissing} style={styles.row}>
            <Label type="link" size="sm" align="center" style={styles.name} text="加载失败，点击重试" />
          </Touch>
        ) : null}
      </ScrollView>
    );
  }
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    column: { flexGrow: 0, flexShrink: 0, backgroundColor: theme.groundColor },
    branch: { backgroundColor: theme.cardColor },
    row: { flexDirection: 'row', alignItems: 'center', minHeight: ROW, paddingHorizontal: 10 },
    below: { minHeight: 45 },
    special: { ...lineBelow, paddingRight: 12, backgroundColor: theme.cardColor },
    bar: { position: 'absolute', left: 0, width: 4, height: 16, borderRadius: 2, backgroundColor: theme.primaryColor },
    name: { flex: 1 },
  }),
);
