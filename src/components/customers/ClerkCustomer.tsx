import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewProps, type ViewStyle } from 'react-native';
import { distanceText } from '@/core/utils/numbers';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { Tag } from '@/kit/Tag';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';

export interface ClerkCustomerProps extends Omit<ViewProps, 'style'> {
  /** "detail" and "choose"; any other kind is the normal card. */
  type?: string;
  company?: string;
  tags?: readonly string[];
  name?: string;
  phone?: string;
  addr?: string;
  /** In metres; -1: the customer has told no place. Without it nothing is said about it. */
  distance?: number;
  levelName?: string;
  typeName?: string;
  tagName?: string;
  showTag?: boolean;
  /** Stands under the detail card. */
  children?: ReactNode;
  onPress?: () => void;
  phonePress?: () => void;
  locPress?: () => void;
  style?: StyleProp<ViewStyle>;
}

function placeText(distance: number | undefined, kilometres: string): string {
  if (distance === undefined) return '';
  if (!(Number(distance) > -1)) return '客户未定位';
  return distanceText(distance, kilometres, 'm');
}

const short = (text: string) => (text.length > 10 ? `${text.slice(0, 10)}...` : text);

/** A customer as the supplier's staff see it. */
export function ClerkCustomer(props: ClerkCustomerProps) {
  const {
    type,
    company,
    tags = [],
    name,
    phone,
    addr,
    distance,
    levelName,
    typeName,
    tagName,
    showTag,
    ...more
  } = props;
  const { children, onPress, phonePress, locPress, style, ...view } = more;
  const isDetail = type === 'detail';
  const facts = [levelName, typeName, showTag ? tagName : ''].filter((text) => text);
  const marks = isDetail ? facts.map((text) => short(String(text))) : type === 'choose' ? [] : tags;
  const address = addr ? <Label type="lightgray" size="sm" numberOfLines={0} text={addr} /> : null;

  return (
    <View {...view} style={[styles.card, style]}>
      {/* The card has buttons of its own: screen readers and keyboards open it by its name. */}
      <Touch disabled={!onPress} role="none" tabIndex={-1} onPress={onPress} style={styles.main}>
        <View style={pageStyles.line}>
          <Label bold text={company} onPress={onPress} style={pageStyles.flex1} />
          {isDetail ? null : (
            <Label type="lightgray" size="xs" text={placeText(distance, type === 'choose' ? 'km' : 'Km')} />
          )}
        </View>
        {marks.length ? (
          <View style={styles.marks}>
            {marks.map((text, at) => (
              <Tag tone="gray" key={at} text={text} />
            ))}
          </View>
        ) : null}
        {type === 'choose' ? (
          address
        ) : (
          <View style={pageStyles.line}>
            <View style={styles.contact}>
              {name || phone ? (
                <View style={styles.who}>
                  {name ? <Label type="lightgray" size="sm" text={name} style={pageStyles.shrink} /> : null}
                  {phone ? <Label type="lightgray" size="sm" text={phone} number style={styles.phone} /> : null}
                </View>
              ) : null}
              {address}
            </View>
            <Touch onPress={phonePress} aria-label="拨打电话" style={styles.button}>
              <Icon icon="dianhua" size={20} />
            </Touch>
            <Touch onPress={locPress} aria-label="查看位置" style={styles.button}>
              <Icon icon="location" size={20} />
            </Touch>
          </View>
        )}
      </Touch>
      {isDetail ? children : null}
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    card: { backgroundColor: theme.cardColor },
    main: { gap: 6, padding: theme.cardPadding },
    marks: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
    contact: { flex: 1, gap: 2 },
    who: { flexDirection: 'row', alignItems: 'baseline', gap: 10 },
    phone: { flexShrink: 0 },
    button: { width: 40, height: 40, alignItems: 'center', justifyContent: 'center' },
  }),
);
