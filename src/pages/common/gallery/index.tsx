import { StyleSheet } from 'react-native';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Label } from '@/kit/Label';
import { theme } from '@/kit/theme';
import { ScrollView } from '@/platform/scroll';
import { sections } from './sections';

/** Every control in all its states, for developers. */
export default class Gallery extends BasePage<FrameState> {
  override state: FrameState = { pageTitle: '控件一览' };

  override _render() {
    return (
      <ScrollView style={styles.page} contentContainerStyle={styles.content} keyboardShouldPersistTaps="handled">
        {sections.map(({ title, Section }) => [
          <Label size="xl" bold key={title} role="heading" style={styles.title} text={title} />,
          <Section key={`${title}-body`} />,
        ])}
      </ScrollView>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: theme.groundColor },
  content: { padding: theme.cardGap, paddingBottom: 60, gap: theme.cardGap },
  title: { marginTop: 12, marginLeft: 2 },
});
