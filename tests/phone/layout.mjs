// Where everything stands: React Native's own layout engine over the views that the app has made.
import Yoga, * as yoga from 'yoga-layout';

const pascal = (text) => text.replace(/(^|-)(.)/g, (_, _dash, letter) => letter.toUpperCase());
const choice = (set, values) => [set, (value) => values[pascal(value)]];
const choices = {
  alignContent: choice('setAlignContent', yoga.Align),
  alignItems: choice('setAlignItems', yoga.Align),
  alignSelf: choice('setAlignSelf', yoga.Align),
  display: choice('setDisplay', yoga.Display),
  flexDirection: choice('setFlexDirection', yoga.FlexDirection),
  flexWrap: choice('setFlexWrap', {
    Wrap: yoga.Wrap.Wrap,
    Nowrap: yoga.Wrap.NoWrap,
    WrapReverse: yoga.Wrap.WrapReverse,
  }),
  justifyContent: choice('setJustifyContent', yoga.Justify),
  overflow: choice('setOverflow', yoga.Overflow),
  position: choice('setPositionType', yoga.PositionType),
};
const sizes = new Set(
  'width height minWidth minHeight maxWidth maxHeight aspectRatio flex flexGrow flexShrink flexBasis'.split(' '),
);
const gaps = { gap: yoga.Gutter.All, rowGap: yoga.Gutter.Row, columnGap: yoga.Gutter.Column };
const edges = { '': yoga.Edge.All, ...yoga.Edge };
const around = /^(margin|padding|border)(Top|Bottom|Left|Right|Start|End|Horizontal|Vertical|)(Width)?$/;
const places = /^(top|bottom|left|right|start|end)$/;

const config = Yoga.Config.create();
config.setPointScaleFactor(3);

function style(box, props) {
  for (const [name, value] of Object.entries(props)) {
    if (value === undefined || value === null) continue;
    if (choices[name]) {
      const [set, read] = choices[name];
      box[set](read(value));
    } else if (sizes.has(name)) box[`set${pascal(name)}`](name === 'aspectRatio' ? Number(value) : value);
    else if (name in gaps) box.setGap(gaps[name], value);
    else if (places.test(name)) box.setPosition(yoga.Edge[pascal(name)], value);
    else if (around.test(name)) {
      const [, kind, edge, isWidth] = around.exec(name);
      if (kind !== 'border' || isWidth) box[`set${pascal(kind)}`](edges[edge], value);
    }
  }
}

export const textOf = (node) => (node.name === 'RCTRawText' ? node.props.text : node.children.map(textOf).join(''));
const fontOf = (node) => Math.max(node.props.fontSize ?? 0, ...node.children.map(fontOf));

/** How much larger the phone's setting makes the letters. */
export const LETTERS = 1.5;

/** Roughly: a Chinese character is as wide as it is high, others half of that. */
function measureText(node) {
  const font = (fontOf(node) || 14) * LETTERS;
  const lines = (textOf(node) || node.props.placeholder || '').split('\n');
  const widths = lines.map((line) => [...line].reduce((sum, one) => sum + (one > '\u2e80' ? font : font * 0.55), 0));
  return (room, mode) => {
    const width = Math.min(Math.max(...widths), mode === yoga.MeasureMode.Undefined ? Number.POSITIVE_INFINITY : room);
    const rows = widths.reduce((sum, one) => sum + Math.max(1, Math.ceil(one / Math.max(width, font))), 0);
    const most = node.props.numberOfLines || rows;
    return {
      width,
      height: Math.min(rows, most) * (node.props.lineHeight ? node.props.lineHeight * LETTERS : font * 1.3),
    };
  };
}

export const isField = ({ name }) => /TextInput/.test(name);
export const isText = (node) => node.name === 'RCTText' || isField(node);
export const isScroller = ({ name }) => /ScrollView$/.test(name);
const isScreen = ({ name }) => name === 'RNSScreen';

/** Reckons places as they are asked for. `changed(node, frame)` hears of each view whose frame is new. */
export function layout({ width, height, changed }) {
  const frames = new Map();
  const scrolled = new Map();
  const parents = new Map();
  const nodes = new Map();
  // A screen that has not changed since stands as it did: only its size counts for what is around it.
  const done = new WeakSet();
  let roots = [];
  let isStale = false;

  function build(node) {
    const box = Yoga.Node.create(config);
    style(box, node.props);
    if (isText(node)) box.setMeasureFunc(measureText(node));
    else if (!node.name.startsWith('RNSVG') && !done.has(node))
      for (const child of node.children) box.insertChild(build(child), box.getChildCount());
    return box;
  }

  function read(node, box, left, top, parent) {
    const { left: x, top: y, width: wide, height: high } = box.getComputedLayout();
    const before = frames.get(node.tag);
    const frame = { x, y, width: wide, height: high, left: left + x, top: top + y };
    frames.set(node.tag, frame);
    parents.set(node.tag, parent);
    nodes.set(node.tag, node);
    if (!before || ['x', 'y', 'width', 'height'].some((side) => before[side] !== frame[side])) changed(node, frame);
    const count = box.getChildCount();
    for (let at = 0; at < count; at += 1) read(node.children[at], box.getChild(at), frame.left, frame.top, node);
    if (isScreen(node)) done.add(node);
  }

  function settle() {
    if (!isStale) return;
    isStale = false;
    const window = Yoga.Node.create(config);
    for (const node of roots) window.insertChild(build(node), window.getChildCount());
    window.calculateLayout(width, height, yoga.Direction.LTR);
    for (const [at, node] of roots.entries()) read(node, window.getChild(at), 0, 0);
    window.freeRecursive();
  }

  const placeOf = ({ tag }) => {
    settle();
    const { left = 0, top = 0, ...size } = frames.get(tag) ?? { width: 0, height: 0 };
    let up = 0;
    for (let node = parents.get(tag); node; node = parents.get(node.tag)) up += scrolled.get(node.tag) ?? 0;
    return { ...size, left, top: top - up };
  };
  return {
    update(nodes) {
      roots = nodes;
      if (!isStale) setTimeout(settle);
      isStale = true;
    },
    placeOf,
    parentOf: ({ tag }) => parents.get(tag),
    /** A view as it is drawn now; pieces of a text have no place of their own. */
    latest: (node) => nodes.get(node.tag) ?? node,
    scrollTop: ({ tag }) => scrolled.get(tag) ?? 0,
    scrollTo: ({ tag }, to) => scrolled.set(tag, Math.max(0, to)),
  };
}
