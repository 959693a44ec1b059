import { StyleSheet, View } from 'react-native';
import { callCustomer, showCustomerPlace } from '@/components/customers/reach';
import { parseImageDomain } from '@/core/utils/images';
import { Card } from '@/kit/Card';
import { Icon } from '@/kit/Icon';
import type { IconName } from '@/kit/iconTable';
import { Label } from '@/kit/Label';
import { Logo } from '@/kit/Logo';
import { pageStyles } from '@/kit/pageStyles';
import { Imager } from '@/kit/pictures/Imager';
import { Tag } from '@/kit/Tag';
import { Touch } from '@/kit/Touch';
import { lineBelow, theme } from '@/kit/theme';
import type { CustomerHead } from '@/services/customers/relations';

/** A picture of somebody, or the app's mark where there is none. */
export const CustomerPicture = ({ picture, size = 48 }: { picture?: string; size?: number }) =>
  picture ? (
    <Imager
      source={{ uri: String(parseImageDomain(picture)) }}
      style={{ width: size, height: size, borderRadius: theme.cardRadius }}
    />
  ) : (
    <Logo size={size} />
  );

const Way = ({ text, icon, name, press }: { text: string; icon: IconName; name: string; press: () => void }) => (
  <View style={styles.row}>
    <Label number style={pageStyles.flex1} text={text} />
    <Touch reach={12} aria-label={name} onPress={press}>
      <Icon icon={icon} size={20} />
    </Touch>
  </View>
);

/** Who the customer is, above all the tabs. */
export function CustomerHeader({ head, edit }: { head: CustomerHead; edit: () => void }) {
  const { name = '', contacts = '', phone = '', address = '', longitude, latitude, tag = [] } = head;
  return (
    <Card inside style={styles.card}>
      <View style={styles.top}>
        <CustomerPicture picture={head.logo} size={52} />
        <View style={styles.name}>
          <Label size="xl" bold text={name} />
          <View style={styles.tags}>
            {tag.map((text) => (
              <Tag key={text} tone="gray" text={text} />
            ))}
          </View>
        </View>
        <Touch reach={12} aria-label="编辑客户" onPress={edit}>
          <Icon icon="edit-2-line" size={20} />
        </Touch>
      </View>
      <Way
        text={`联系人：${contacts}（${phone}）`}
        icon="phone-line"
        name="拨打电话"
        press={() => callCustomer(phone)}
      />
      <Way
        text={`地址：${address}`}
        icon="location"
        name="查看位置"
        press={() => showCustomerPlace(name, Number(longitude), Number(latitude), address)}
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { margin: theme.cardGap },
  top: { ...lineBelow, flexDirection: 'row', alignItems: 'center', gap: 12, marginBottom: 6, paddingBottom: 12 },
  name: { flex: 1, gap: 4 },
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 40 },
});
