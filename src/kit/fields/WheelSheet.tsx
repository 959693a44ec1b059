import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Label } from '@/kit/Label';
import { Incoming } from '@/kit/overlays/Incoming';
import { useTitleId } from '@/kit/overlays/layers';
import { Touch } from '@/kit/Touch';
import { lineBelow, sheetOnUse } from '@/kit/theme';
import { WHEEL_HEIGHT, Wheel } from './Wheel';

export interface WheelColumn {
  /** A column under a new name starts anew. */
  key: string;
  label: string;
  items: readonly (string | number)[];
  index: number;
  onChange: (index: number) => void;
}

interface WheelSheetProps {
  title: string;
  columns: readonly WheelColumn[];
  /** Shown while there are no columns. */
  empty?: string;
  onCancel: () => void;
  /** Runs once every wheel has come to rest, and after its `onChange`. */
  onConfirm: () => void;
}

/** What a picker with wheels shows: "取消", its title, "确定", and the columns to turn. */
export function WheelSheet({ title, columns, empty = '暂无数据', onCancel, onConfirm }: WheelSheetProps) {
  const turning = useRef(new Set<string>());
  const [isConfirmed, setConfirmed] = useState(false);
  const [, rested] = useState({});
  const turn = (key: string, isTurning: boolean) => {
    if (isTurning) turning.current.add(key);
    else if (turning.current.delete(key)) rested({});
  };
  useEffect(() => {
    if (!isConfirmed || turning.current.size) return;
    setConfirmed(false);
    onConfirm();
  });

  return (
    <>
      <View style={styles.head}>
        <Touch onPress={onCancel} style={styles.action}>
          <Label type="gray" text="取消" />
        </Touch>
        <Label id={useTitleId()} size="lg" bold role="heading" style={styles.title} text={title} />
        <Touch onPress={() => setConfirmed(true)} style={styles.action}>
          <Label type="accent" bold text="确定" />
        </Touch>
      </View>
      {columns.length ? (
        <Incoming style={styles.wheels}>
          {columns.map(({ key, ...column }) => (
            <Wheel key={key} {...column} onTurn={(isTurning) => turn(key, isTurning)} />
          ))}
        </Incoming>
      ) : (
        <Label type="lightgray" align="center" style={styles.empty} text={empty} />
      )}
    </>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    head: { ...lineBelow, flexDirection: 'row', alignItems: 'center', height: 50 },
    action: { height: '100%', justifyContent: 'center', paddingHorizontal: 16 },
    title: { flex: 1, textAlign: 'center' },
    wheels: { flexDirection: 'row', height: WHEEL_HEIGHT + 24, padding: 12 },
    empty: { paddingVertical: 60 },
  }),
);
