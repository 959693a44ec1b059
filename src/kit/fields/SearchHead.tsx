import { StyleSheet, View } from 'react-native';
import { Icon } from '@/kit/Icon';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { Search } from './Search';

interface SearchHeadProps {
  value: string;
  placeholder: string;
  onChangeText: (text: string) => void;
  onSearch: (text: string) => void;
  onFilter: () => void;
}

/** The head of a list: the search box, and the way to the filter beside it. */
export const SearchHead = ({ value, placeholder, onChangeText, onSearch, onFilter }: SearchHeadProps) => (
  <View style={styles.head}>
    <Search
      value={value}
      placeholder={placeholder}
      style={pageStyles.flex1}
      onChangeText={onChangeText}
      onPress={(text) => onSearch(text.trim())}
    />
    <Touch aria-label="筛选" reach={10} onPress={onFilter}>
      <Icon icon="filter" size={24} color={theme.textSecond} />
    </Touch>
  </View>
);

const styles = StyleSheet.create({
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: theme.cardPadding,
    paddingTop: 8,
    paddingBottom: 4,
    backgroundColor: theme.cardColor,
  },
});
