import type { StyleProp, ViewStyle } from 'react-native';
import { Placeholder } from './Placeholder';

export interface NoDataProps {
  text?: string;
  contStyle?: StyleProp<ViewStyle>;
}

/** The short form for a list without rows. */
export const NoData = ({ text, contStyle }: NoDataProps) => <Placeholder text={text} style={contStyle} />;
