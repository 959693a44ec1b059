import { type ReactNode, useState } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { afterPress } from '@/core/flow/afterPress';
import { pageStyles } from '@/kit/pageStyles';

interface IncomingProps {
  /** Gives it a size without its children. It fills the sheet by itself. */
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** The part of a sheet that takes long to draw: it follows once the sheet has begun to come in. */
export function Incoming({ style = pageStyles.flex1, children }: IncomingProps) {
  const [comes, setComes] = useState(false);
  return (
    <View style={style} onLayout={() => afterPress(() => setComes(true))}>
      {comes ? children : null}
    </View>
  );
}
