import { StyleSheet, View } from 'react-native';
import { PictureRow } from '@/components/site/PictureRow';
import { formatDateTime, getCurrentDate } from '@/core/utils/dates';
import { pictureUrls } from '@/core/utils/images';
import { distanceText } from '@/core/utils/numbers';
import { Label } from '@/kit/Label';
import type { Visit } from '@/services/customers/visits';

/** How far from the customer's place its clerk stood. */
const placeText = (distance?: number): string =>
  distance === undefined || distance < 0 ? '客户未定位' : `距标准定位${distanceText(distance, 'Km', 'm')}`;

/** With its year if that is another one: in January "12-28" may be last week or a year ago. */
const timeText = (time = ''): string =>
  formatDateTime(time, time.startsWith(getCurrentDate().slice(0, 4)) ? 'MM-dd HH:mm' : 'yyyy-MM-dd HH:mm');

/** When and how far from the customer a visit took place, with its note and photos. */
export const VisitBody = ({ visit }: { visit: Visit }) => (
  <View style={styles.body}>
    <View style={styles.line}>
      <Label type="gray" size="sm" number text={timeText(visit.AddTime)} />
      <Label type="gray" size="sm" number text={placeText(visit.Distance)} />
    </View>
    {visit.Content ? <Label text={visit.Content} /> : null}
    <PictureRow pictures={pictureUrls(visit.Picture)} />
  </View>
);

const styles = StyleSheet.create({
  body: { gap: 8 },
  line: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
});
