import { StyleSheet, Text, View } from 'react-native';
import { theme } from '@/kit/theme';
import { BasePage } from './BasePage';

/** Stands for every route whose page is not built yet. */
export default class ComingSoon extends BasePage {
  override state = { pageTitle: '即将开放' };

  override _render() {
    return (
      <View style={styles.body}>
        <Text style={styles.title}>即将开放</Text>
        <Text style={styles.name}>{this.props.route?.name}</Text>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  body: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 8 },
  title: { color: theme.textColor, fontSize: theme.labelFontSizeLG },
  name: { color: theme.textHint, fontSize: theme.labelFontSizeSM },
});
