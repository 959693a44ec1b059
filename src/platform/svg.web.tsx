import { type ComponentType, createElement } from 'react';
import { unstable_createElement } from 'react-native';

// Browsers draw these by themselves.
const part = (tag: string) => (props: object) => createElement(tag, props);

/** The frame takes styles as every view does. */
const Svg: ComponentType<object> = (props) => unstable_createElement('svg', props);
export default Svg;
export const Circle = part('circle');
export const Defs = part('defs');
export const Ellipse = part('ellipse');
export const Line = part('line');
export const LinearGradient = part('linearGradient');
export const Path = part('path');
export const Polygon = part('polygon');
export const Rect = part('rect');
export const Stop = part('stop');
