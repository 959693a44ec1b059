export { Circle, Defs, default, Ellipse, Line, LinearGradient, Path, Polygon, Rect, Stop } from 'react-native-svg';
