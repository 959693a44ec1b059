import { StyleSheet, View } from 'react-native';
import { Label } from '@/kit/Label';
import { BasePage } from './BasePage';

/** Stands for every route whose page is not built yet. */
export default class ComingSoon extends BasePage {
  override state = { pageTitle: '即将开放' };

  override _render() {
    return (
      <View style={styles.body}>
        <Label size="lg" text="即将开放" />
        <Label type="lightgray" size="sm" wrap text={this.props.route?.name} />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  body: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 8 },
});
