import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { NavigateHelper } from '@/core/navigation/navigate';
import type { Pages } from '@/core/navigation/pages';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Onward } from '@/kit/Onward';
import { pageStyles } from '@/kit/pageStyles';
import { Tag } from '@/kit/Tag';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';

export interface AddressProps {
  name?: string;
  mobile?: string;
  detail?: string;
  isDefault?: boolean;
  /** Marks a default address with "默认". */
  showDefault?: boolean;
  /** The address that counts: its mark is coloured. */
  isChecked?: boolean;
  hasLocIcon?: boolean;
  isEdit?: boolean;
  /** The page that chooses an address: the whole card opens it. */
  link?: 'AddressList';
  worker?: boolean;
  fkId?: number;
  fkFlag?: number;
  style?: StyleProp<ViewStyle>;
  onCallBackEvent?: Pages['AddressList']['onCallBackEvent'];
  onEditEvent?: () => void;
}

/** One consignee: name, mobile and address. */
export function Address(props: AddressProps) {
  const { mobile = '', detail = '', isDefault, showDefault, isChecked, hasLocIcon = true, isEdit, link, style } = props;
  const { worker, fkId, fkFlag, onCallBackEvent } = props;
  const name = (props.name ?? '').replace(' ', '');
  const press = link
    ? () => NavigateHelper.navigate(link, { worker, fkId, fkFlag, onCallBackEvent })
    : (onCallBackEvent as (() => void) | undefined);

  return (
    <View style={[styles.card, style]}>
      <Touch
        style={styles.main}
        disabled={!press}
        onPress={press && (() => press())}
        role={link ? 'link' : 'button'}
        accessibilityLabel={[name, mobile, detail].filter(Boolean).join('，')}
      >
        {hasLocIcon ? <Icon icon="location" size={20} color={isChecked ? theme.primaryColor : theme.textHint} /> : null}
        <View style={styles.text}>
          {name || mobile ? (
            <View style={pageStyles.line}>
              {showDefault && isDefault ? <Tag text="默认" /> : null}
              <Label bold style={pageStyles.shrink} text={name} />
              <Label type="gray" size="sm" number text={mobile} />
            </View>
          ) : null}
          <Label type="gray" size="sm" text={detail} />
        </View>
        {link && !isEdit ? <Onward /> : null}
      </Touch>
      {isEdit ? (
        <Touch style={styles.edit} onPress={props.onEditEvent} accessibilityLabel={`编辑${name}的地址`}>
          <Icon icon="edit" size={20} color={theme.textSecond} />
        </Touch>
      ) : null}
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    card: { flexDirection: 'row', alignItems: 'center', backgroundColor: theme.cardColor },
    main: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 10, padding: theme.cardPadding, minHeight: 64 },
    text: { flex: 1, gap: 6 },
    edit: { width: theme.touchSize, alignSelf: 'stretch', alignItems: 'center', justifyContent: 'center' },
  }),
);
