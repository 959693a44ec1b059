import { StyleSheet, View } from 'react-native';
import { Address } from '@/components/places/Address';
import { present } from '@/core/utils/clock';
import { distanceText } from '@/core/utils/numbers';
import { Button } from '@/kit/Button';
import { Card } from '@/kit/Card';
import { ChoiceRow } from '@/kit/fields/ChoiceRow';
import { pickDate } from '@/kit/fields/DateSelect';
import { SwitchBtn } from '@/kit/fields/SwitchBtn';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { Onward } from '@/kit/Onward';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { lineBelow, theme } from '@/kit/theme';
import { lostAddress } from './draft';
import type { Place } from './place';

interface PlaceProps {
  place: Place;
}

/** "12月24日 (周四)", with its year if that is another one: the wheel offers the next, too. */
const dayText = (day: string) => {
  const [year, month, date] = day.split('-').map(Number);
  const other = year === present().getFullYear() ? '' : `${year}年`;
  return `${other}${month}月${date}日 (周${'日一二三四五六'[new Date(year, month - 1, date).getDay()]})`;
};

/** Who gets the goods, and whether they are brought or fetched. */
export function PlaceCard({ place }: PlaceProps) {
  const { site, isEnableLogisticsExp, isFetched, consignee, worker, buyerId } = place.checkout.draft;
  return (
    <Card>
      {site.IsEnableSelfPickup ? (
        <View style={[pageStyles.formItem, styles.kind]}>
          <Label style={styles.label} text="收货方式" />
          <SwitchBtn
            wide
            array={[isEnableLogisticsExp ? '快递' : '无需物流', '自提']}
            activeIndex={isFetched ? 1 : 0}
            onSwitch={(at) => place.setFetched(at === 1)}
          />
        </View>
      ) : null}
      <View style={[pageStyles.line, styles.over]}>
        <Label type="lightgray" size="xs" role="heading" style={pageStyles.flex1} text="收货地址" />
        {consignee === lostAddress ? (
          <Button type="link" size="sm" title="重新加载" onPress={place.getDefaultAddress} />
        ) : null}
      </View>
      <Address
        {...consignee}
        link="AddressList"
        hasLocIcon={false}
        worker={worker}
        fkId={buyerId}
        fkFlag={1}
        onCallBackEvent={place.onCallBackEvent}
        style={styles.address}
      />
    </Card>
  );
}

function PointRow({ place }: PlaceProps) {
  const {
    Id,
    Name,
    Tel,
    Province = '',
    City = '',
    Area = '',
    Address: street = '',
    distance,
  } = place.checkout.draft.pickPoint;
  return (
    <Touch onPress={place.onClickPickPoint} style={styles.point}>
      <View style={pageStyles.flex1}>
        <Label type="lightgray" size="xs" text="自提点" />
        {Id ? (
          <>
            <Label bold style={styles.pointName} text={`${Name ?? ''}  ${Tel ?? ''}`} />
            <Label
              type="gray"
              size="sm"
              numberOfLines={2}
              style={styles.small}
              text={Province + City + Area + street}
            />
            {distance === undefined ? null : (
              <Label type="gray" size="sm" style={styles.small} text={distanceText(distance)} />
            )}
          </>
        ) : (
          <Label type="gray" size="sm" style={styles.small} text={place.pickHint} />
        )}
      </View>
      <Onward />
    </Touch>
  );
}

/** Who brings the goods and when, or where they are fetched. */
export function DeliveryRows({ place }: PlaceProps) {
  const { site, isEnableLogisticsExp, isFetched, deliveryId, deliveryTime } = place.checkout.draft;
  const { logistics: content, logisticsFault: fault } = place.checkout.draft;
  if (isFetched) return <PointRow place={place} />;
  const logistics = content ?? [];
  return (
    <>
      {isEnableLogisticsExp ? (
        <ChoiceRow
          title="快递公司"
          placeholder="选择快递公司"
          asked={{ content, fault, load: place.reloadLogistics }}
          items={logistics.map((one) => one.Name)}
          index={logistics.findIndex((one) => one.Id === deliveryId)}
          onSelected={place.onLogisticsChangeEvent}
        />
      ) : null}
      {site.IsOpenDeliveryTime ? (
        <ListRow
          title="送货时间"
          detail={deliveryTime && dayText(deliveryTime)}
          placeholder="请选择送货时间"
          onPress={() => pickDate('day', deliveryTime, place.onChangeDeliveryTime)}
        />
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({
  label: { marginRight: 12 },
  kind: { paddingVertical: 6 },
  over: { paddingTop: theme.cardPadding, paddingHorizontal: theme.cardPadding },
  address: { marginTop: -6, backgroundColor: 'transparent' },
  point: { ...lineBelow, flexDirection: 'row', alignItems: 'center', padding: theme.cardPadding },
  pointName: { marginTop: 6 },
  small: { marginTop: 4 },
});
