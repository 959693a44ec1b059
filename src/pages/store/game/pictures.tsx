import { StyleSheet, View } from 'react-native';
import { Label } from '@/kit/Label';
import { theme } from '@/kit/theme';
import Svg, { Circle, Ellipse, Path, Rect } from '@/platform/svg';

/** The game's own colours: it is the one loud page of the app. */
export const festive = {
  ground: '#C2301D',
  glow: '#D9482F',
  cell: '#FFD06A',
  lit: '#FFFDE7',
  gold: '#F6B93B',
  deep: '#8E1B0E',
  cloud: '#E8654D',
};

const SPARKS = [
  [28, 46, 5],
  [248, 20, 6],
  [66, 118, 3],
  [330, 140, 4],
  [16, 232, 6],
  [372, 262, 5],
  [40, 388, 4],
  [352, 420, 6],
] as const;

/** Lies behind the page, as wide as it is. */
export const Background = ({ width }: { width: number }) => (
  <Svg width={width} height={(width * 480) / 390} viewBox="0 0 390 480" style={styles.background} aria-hidden>
    <Circle cx={195} cy={190} r={250} fill={festive.glow} />
    <Circle cx={195} cy={190} r={190} fill={festive.cloud} opacity={0.5} />
    {SPARKS.map(([x, y, r]) => (
      <Path key={y} d={`M${x} ${y - r}l${r} ${r}l${-r} ${r}l${-r} ${-r}Z`} fill={festive.gold} />
    ))}
  </Svg>
);

/** Fills the middle of the board. */
export const StartPicture = ({ size, isIdle }: { size: number; isIdle: boolean }) => (
  <View style={[styles.start, { width: size, height: size }, !isIdle && styles.running]}>
    <Label type="white" size="xl" bold align="center" text={'立即\n抽奖'} numberOfLines={2} />
  </View>
);

export const Clouds = ({ width }: { width: number }) => (
  <Svg width={width} height={36} viewBox="0 0 390 36" preserveAspectRatio="none" aria-hidden>
    <Path
      d="M0 36V22c14-12 34-12 46 0 10-18 44-18 54 0 14-10 30-8 40 2 12-22 52-22 62 0 12-10 32-10 42 0 8-18 46-18 56 0 12-8 28-6 38 2 10-14 40-14 52 0v10Z"
      fill={festive.deep}
      opacity={0.35}
    />
  </Svg>
);

const Ribbon = () => (
  <Path
    d="M60 42c-4-16-26-22-28-10-2 10 16 12 28 10Zm0 0c4-16 26-22 28-10 2 10-16 12-28 10Z"
    fill="none"
    stroke={festive.gold}
    strokeWidth={6}
    strokeLinejoin="round"
  />
);

/** A wrapped present. */
export const PrizePicture = ({ size }: { size: number }) => (
  <Svg width={size} height={size} viewBox="0 0 120 120" aria-hidden>
    <Ellipse cx={60} cy={108} rx={44} ry={6} fill={festive.deep} opacity={0.25} />
    <Ribbon />
    <Rect x={20} y={56} width={80} height={50} rx={4} fill={theme.primaryColor} />
    <Rect x={14} y={42} width={92} height={18} rx={4} fill="#E8543F" />
    <Rect x={52} y={42} width={16} height={64} fill={festive.gold} />
  </Svg>
);

/** The same, open and empty. */
export const NoGiftPicture = ({ size }: { size: number }) => (
  <Svg width={size} height={size} viewBox="0 0 120 120" aria-hidden>
    <Ellipse cx={60} cy={108} rx={44} ry={6} fill={theme.hairlineColor} />
    <Path d="M22 58 60 50l38 8v46H22Z" fill={theme.groundColor} stroke={theme.textDisabled} strokeWidth={3} />
    <Path d="M22 58 60 66l38-8" fill="none" stroke={theme.textDisabled} strokeWidth={3} />
    <Path d="M84 18l26 14-52 22-14-12Z" fill={theme.fieldColor} stroke={theme.textDisabled} strokeWidth={3} />
    <Path
      d="M48 84c6-6 18-6 24 0M50 76v1M70 76v1"
      fill="none"
      stroke={theme.textDisabled}
      strokeWidth={4}
      strokeLinecap="round"
    />
  </Svg>
);

/** Lies under the button of a won prize. */
export const Corner = () => (
  <Svg width={240} height={40} viewBox="0 0 240 40" style={styles.corner} aria-hidden>
    <Path d="M0 40C40 8 80 30 120 14s84 2 120 26Z" fill={festive.cell} opacity={0.45} />
    {[22, 62, 178, 216].map((x, at) => (
      <Circle key={x} cx={x} cy={at % 2 ? 28 : 32} r={6} fill={festive.gold} />
    ))}
  </Svg>
);

const styles = StyleSheet.create({
  background: { position: 'absolute', top: 0, left: 0 },
  start: { alignItems: 'center', justifyContent: 'center', borderRadius: 8, backgroundColor: festive.ground },
  running: { backgroundColor: festive.cloud },
  corner: { position: 'absolute', bottom: 0, alignSelf: 'center' },
});
