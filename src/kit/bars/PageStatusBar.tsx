import { NavigationContext, useIsFocused } from '@react-navigation/native';
import { use } from 'react';
import { StatusBar, type StatusBarStyle } from 'react-native';

interface Props {
  barStyle: StatusBarStyle;
  backgroundColor?: string;
}

const Bar = ({ barStyle, backgroundColor = 'transparent' }: Props) => (
  <StatusBar translucent backgroundColor={backgroundColor} barStyle={barStyle} />
);

const InFront = (props: Props) => (useIsFocused() ? <Bar {...props} /> : null);

/** Whether the signs at the top are light or dark. Tabs stay there one behind the other: the page in front decides. */
export const PageStatusBar = (props: Props) => (use(NavigationContext) ? <InFront {...props} /> : <Bar {...props} />);
