import { StyleSheet, View } from 'react-native';
import { SwitchBar } from '@/kit/bars/SwitchBar';
import { Card } from '@/kit/Card';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import { Face } from './CustomerHeader';

interface PersonCardProps {
  picture?: string;
  name: string;
  lines: string[];
  isDefault: boolean;
  onEdit: () => void;
  onDefault: (isDefault: boolean) => void;
  onDelete: () => void;
}

/** Somebody at the customer's: a contact, or who takes in the goods. */
export const PersonCard = ({ picture, name, lines, isDefault, onEdit, onDefault, onDelete }: PersonCardProps) => (
  <Card inside>
    <View style={styles.row}>
      <Face picture={picture} />
      <View style={styles.text}>
        <Label bold number wrap text={name} />
        {lines.map((line) => (
          <Label key={line} type="gray" size="sm" wrap text={line} />
        ))}
      </View>
      <Touch reach={12} aria-label={`编辑 ${name}`} onPress={onEdit}>
        <Icon icon="edit-2-line" size={20} color={theme.textSecond} />
      </Touch>
    </View>
    <View style={[styles.row, styles.foot]}>
      <Label type="gray" size="sm" text="是否默认：" />
      <SwitchBar aria-label={`默认 ${name}`} value={isDefault} onValueChange={onDefault} />
      <Touch reach={12} style={styles.delete} aria-label={`删除 ${name}`} onPress={onDelete}>
        <Label type="gray" size="sm" text="删除" />
      </Touch>
    </View>
  </Card>
);

const styles = sheetOnUse(() =>
  StyleSheet.create({
    row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
    text: { flex: 1, gap: 2 },
    foot: {
      gap: 4,
      marginTop: 12,
      paddingTop: 12,
      borderTopWidth: theme.hairline,
      borderTopColor: theme.hairlineColor,
    },
    delete: { marginLeft: 'auto' },
  }),
);
