import { ScrollView, StyleSheet } from 'react-native';
import { PictureRow } from '@/components/site/PictureRow';
import { pictureUrls } from '@/core/utils/images';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { Fact, Facts } from '@/kit/lists/Facts';
import { theme } from '@/kit/theme';
import { ClerkService } from '@/services/customers/clerk';
import type { Visit } from '@/services/customers/visits';

/** One visit. */
export default class SupplierVisitDetail extends BasePage<FrameState & { visit?: Visit }> {
  override state: FrameState & { visit?: Visit } = { pageTitle: '拜访详情' };

  override refresh() {
    const { signId = 0 } = this.getNavigationParams<'SupplierVisitDetail'>();
    this.load(
      (done) => ClerkService.getSignBookInfo(signId, done),
      (visit: Visit) => this.setState({ visit }),
      (message) => message || '获取拜访信息失败！',
    );
  }

  override _render() {
    const { visit } = this.state;
    if (!visit) return null;
    const { Province, City, Area, Address } = visit;
    const pictures = pictureUrls(visit.Picture);
    const texts = [
      ['拜访时间', visit.AddTime],
      ['拜访地址', [Province, City, Area, Address].filter(Boolean).join('')],
      ['拜访内容', visit.Content],
    ];
    return (
      <ScrollView contentContainerStyle={styles.body}>
        <Card style={styles.facts}>
          <Facts>
            {texts.map(([title = '', text]) => (
              <Fact wide key={title} name={title} value={text} />
            ))}
            <Fact wide name="拜访拍照" value={pictures.length ? <PictureRow pictures={pictures} /> : null} />
          </Facts>
        </Card>
      </ScrollView>
    );
  }
}

const styles = StyleSheet.create({ body: { padding: theme.cardGap }, facts: { paddingTop: theme.cardPadding } });
