// What the app has drawn: React Native's renderer hands its views over here.
import { isField, isScroller, isText, layout, textOf } from './layout.mjs';

const meet = (one, other) => ({
  left: Math.max(one.left, other.left),
  top: Math.max(one.top, other.top),
  right: Math.min(one.right, other.right),
  bottom: Math.min(one.bottom, other.bottom),
});

export function phoneViews({ width, height, say }) {
  let tell = () => {};
  let roots = [];
  const dispatch = (node, event, news) => tell(node.handle, event, news);
  const places = layout({
    width,
    height,
    changed(node, { x, y, width, height }) {
      if (node.props.onLayout) setTimeout(() => dispatch(node, 'topLayout', { layout: { x, y, width, height } }));
    },
  });

  const copy = (node, props, children = node.children) => ({ ...node, props: { ...node.props, ...props }, children });
  const rect = (node) => {
    const { left, top, width, height } = places.placeOf(node);
    return [left, top, width, height];
  };
  const measures = {
    getBoundingClientRect: rect,
    measure(node, done) {
      const { x, y, width, height, left, top } = places.placeOf(node);
      done(x, y, width, height, left, top);
    },
    measureInWindow: (node, done) => done(...rect(node)),
    measureLayout(node, other, _failed, done) {
      const [x, y, width, height] = rect(node);
      const [left, top] = rect(other);
      done(x - left, y - top, width, height);
    },
  };

  const manager = {
    createNode: (tag, name, _root, props, handle) => ({ tag, name, props: { ...props }, handle, children: [] }),
    cloneNode: (node) => copy(node),
    cloneNodeWithNewChildren: (node, children = []) => copy(node, {}, children),
    cloneNodeWithNewProps: (node, props) => copy(node, props),
    cloneNodeWithNewChildrenAndProps: (node, one, other) => (other ? copy(node, other, one) : copy(node, one, [])),
    createChildSet: () => [],
    appendChildToSet: (set, child) => void set.push(child),
    appendChild(parent, child) {
      if (child.name === 'RCTRawText' && !/Text/.test(parent.name))
        say('error', `Text outside of a text: ${child.props.text}`);
      parent.children = [...parent.children, child];
    },
    completeRoot(_root, set) {
      roots = set;
      places.update(set);
    },
    registerEventHandler(handler) {
      tell = handler;
    },
    dispatchCommand(node, command, [, to]) {
      if (command === 'scrollTo') places.scrollTo(node, to);
    },
    ...measures,
    sendAccessibilityEvent() {},
    setNativeProps() {},
    setIsJSResponder() {},
    findNodeAtPoint() {},
    findShadowNodeByTag_DEPRECATED() {},
    unstable_DefaultEventPriority: 32,
    unstable_DiscreteEventPriority: 2,
    unstable_ContinuousEventPriority: 8,
    unstable_IdleEventPriority: 268435456,
    unstable_getCurrentEventPriority: () => 32,
  };

  const isIn = (node, other) => node.tag === other.tag || node.children.some((child) => isIn(child, other));
  const dom = {
    ...measures,
    getChildNodes: (node) => places.latest(node).children.map(({ handle }) => handle),
    getTextContent: textOf,
    // 16: the other one stands inside.
    compareDocumentPosition: (node, other) => (isIn(places.latest(node), other) ? 16 : 1),
    linkRootNode: () => ({ name: 'Root', props: {}, children: [] }),
    getParentNode: (node) => places.parentOf(node)?.handle,
    getScrollPosition: (node) => [0, places.scrollTop(node)],
    getOffset: () => [null, 0, 0],
  };

  const all = (nodes = roots) => nodes.flatMap((node) => [node, ...all(node.children)]);

  /** The texts and fields that can be seen, each with what shows of it. `within`: the kind of control that holds it. */
  function shown(nodes = roots, clip = { left: 0, top: 0, right: width, bottom: height }, within = '') {
    return nodes.flatMap((node) => {
      const { props, name, children } = node;
      if (props.display === 'none' || props.opacity === 0 || props.activityState === 0) return [];
      const [left, top, wide, high] = rect(node);
      const box = meet(clip, { left, top, right: left + wide, bottom: top + high });
      if (isText(node)) {
        const text = textOf(node) || props.placeholder;
        return [{ node, box, within, isField: isField(node), text, right: left + wide }];
      }
      if (isScroller(node)) {
        // What scrolls sideways goes on beyond the edge.
        const isStrip = children.some((child) => rect(child)[2] > wide + 1);
        return shown(children, box, isStrip || within === 'strip' ? 'strip' : 'list');
      }
      // Of a stack only the screen on top is seen.
      const seen = name === 'RNSScreenStack' ? children.slice(-1) : children;
      return shown(seen, clip, [props.role, props.accessibilityRole].includes('tablist') ? 'tabs' : within);
    });
  }

  return {
    manager,
    dom,
    dispatch,
    shown: () => shown().filter(({ box }) => box.bottom > box.top && box.right > box.left),
    topScreen: () =>
      all()
        .find(({ name }) => name === 'RNSScreenStack')
        .children.at(-1),
    /** Whether it stands on a control that takes no press, or none yet. */
    isOff: (node) => all().some((one) => one.props.accessibilityState?.disabled && isIn(one, node)),
    webView: () => all().findLast(({ name }) => name === 'RNCWebView'),
    /** The last text or field that says this, or the piece of a text. */
    find: (said) =>
      all().findLast((node) =>
        [node.props.placeholder, node.props.accessibilityLabel, node.name === 'RCTText' && textOf(node)].includes(said),
      ) ?? all().findLast((node) => node.name === 'RCTVirtualText' && textOf(node) === said),
  };
}
