import { StyleSheet, useWindowDimensions } from 'react-native';
import { theme } from '@/kit/theme';
import Svg, { Circle, Ellipse, Path, Rect } from '@/platform/svg';

const LINES = [96, 122, 148, 174];

/** A shopping list in front of a phone's camera. */
export function CameraPicture() {
  // A low screen keeps room for the button that adds photos.
  const side = Math.min(270, useWindowDimensions().height / 3.6);
  const { primaryColor, primaryTint, cardColor, hairlineColor, textDisabled, textColor } = theme;
  return (
    <Svg width={side} height={side} viewBox="0 0 270 270" style={styles.picture} aria-hidden>
      <Circle cx={135} cy={132} r={112} fill={primaryTint} />
      <Ellipse cx={135} cy={246} rx={78} ry={8} fill={hairlineColor} />
      <Path d="M58 62 152 44l32 158-94 18Z" fill={cardColor} stroke={hairlineColor} strokeWidth={2} />
      {LINES.map((y, at) => (
        <Path
          key={y}
          d={`M${78 + at * 5} ${y} l${at % 2 ? 34 : 46} -8`}
          stroke={textDisabled}
          strokeWidth={5}
          strokeLinecap="round"
        />
      ))}
      <Rect x={104} y={60} width={104} height={176} rx={18} fill={textColor} />
      <Rect x={111} y={74} width={90} height={132} rx={6} fill={cardColor} />
      {LINES.map((y, at) => (
        <Path
          key={y}
          d={`M126 ${y} h8 M142 ${y} h${at % 2 ? 30 : 44}`}
          stroke={textDisabled}
          strokeWidth={5}
          strokeLinecap="round"
        />
      ))}
      <Path
        d="M119 96V84h12M181 84h12v12M193 184v12h-12M131 196h-12v-12"
        fill="none"
        stroke={primaryColor}
        strokeWidth={4}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
      <Circle cx={156} cy={221} r={9} fill={cardColor} />
      <Circle cx={156} cy={221} r={6} fill={primaryColor} />
    </Svg>
  );
}

const styles = StyleSheet.create({ picture: { alignSelf: 'center' } });
