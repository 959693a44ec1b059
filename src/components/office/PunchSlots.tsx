import { StyleSheet, View } from 'react-native';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import { hourOf, punchKind, punchResult, UNSET_SLOTS } from '@/models/office/punches';
import type { PunchSlot } from '@/services/office/punching';

interface PunchSlotsProps {
  /** Nothing until they are known. */
  slots?: readonly PunchSlot[];
  onPress: (slot: PunchSlot) => void;
}

/** The punches of today side by side, made or still to be made. */
export const PunchSlots = ({ slots, onPress }: PunchSlotsProps) => (
  <View style={styles.row}>
    {(slots ?? UNSET_SLOTS).map((slot: PunchSlot, at) => {
      const result = punchResult(slot);
      return (
        <Touch key={slot.Id || `open ${at}`} style={styles.slot} onPress={() => onPress(slot)}>
          <Label number text={punchKind(slot.OpenCheckinDataType) + (slots ? hourOf(slot.SchCheckinTime) : '')} />
          <View style={styles.state}>
            {result ? (
              <Icon
                size={16}
                icon={result.isNormal ? 'check-circle-fill' : 'warning-fill'}
                color={result.isNormal ? theme.successColor : theme.warningColor}
              />
            ) : null}
            <Label
              number
              size="sm"
              type={result && !result.isNormal ? 'warning' : 'gray'}
              style={styles.text}
              text={result ? result.time + result.text : slots ? '未打卡' : '-'}
            />
          </View>
        </Touch>
      );
    })}
  </View>
);

const styles = sheetOnUse(() =>
  StyleSheet.create({
    row: { flexDirection: 'row', gap: 10 },
    slot: {
      flex: 1,
      minHeight: 60,
      justifyContent: 'center',
      gap: 2,
      padding: theme.cardPadding,
      borderRadius: theme.cardRadius,
      backgroundColor: theme.fieldColor,
    },
    state: { flexDirection: 'row', alignItems: 'center', gap: 5 },
    text: { flexShrink: 1 },
  }),
);
