import { StyleSheet, View } from 'react-native';
import { PrivacyService } from '@/components/account/privacy';
import { CheckBox } from '@/kit/fields/CheckBox';
import { Label } from '@/kit/Label';
import { Touch } from '@/kit/Touch';

/** The links stand side by side, or below the box: only above and below them there is room for a finger. */
const FINGER = { top: 14, bottom: 14 };

interface AgreeRowProps {
  title: string;
  checked: boolean;
  onChange: (checked: boolean) => void;
}

/** What a user agrees to, to be read on the spot. */
export const AgreeRow = ({ title, checked, onChange }: AgreeRowProps) => (
  <View style={styles.row}>
    <CheckBox size="sm" title={title} checked={checked} onChange={onChange} />
    <Touch role="link" reach={FINGER} onPress={PrivacyService.showServiceOverlay}>
      <Label type="link" size="sm" text="《服务协议》" />
    </Touch>
    <Label type="gray" size="sm" text="和" />
    <Touch role="link" reach={FINGER} onPress={PrivacyService.showPrivacyOverlay}>
      <Label type="link" size="sm" text="《隐私政策》" />
    </Touch>
  </View>
);

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    alignContent: 'center',
    rowGap: FINGER.top,
    minHeight: 36,
  },
});
