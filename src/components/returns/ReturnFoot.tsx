import { StyleSheet, View } from 'react-native';
import { wholesale } from '@/core/context/wholesale';
import type { WriteAction } from '@/core/flow/write';
import { formatFloat } from '@/core/utils/numbers';
import { Button } from '@/kit/Button';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';

interface ReturnFootProps {
  totals: { category_num: number; quantity: number };
  sending: WriteAction;
  submit: () => void;
}

/** Counts the goods that go back and sends them off; there is none before some are chosen. */
export const ReturnFoot = ({ totals: { category_num: kinds, quantity }, sending, submit }: ReturnFootProps) =>
  kinds ? (
    <View style={[pageStyles.footer, styles.foot]}>
      <Label
        type="gray"
        number
        style={pageStyles.flex1}
        text={`种类:${kinds}  数量:${formatFloat(quantity, wholesale.coreConfig.QuantityDigits)}`}
      />
      <Button
        type="primary"
        size="lg"
        title={sending.running ? '提交中…' : '提交申请'}
        disabled={sending.busy}
        onPress={submit}
      />
    </View>
  ) : null;

const styles = StyleSheet.create({ foot: { gap: 12, paddingHorizontal: theme.cardPadding } });
