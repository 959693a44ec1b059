import { type ReactNode, type Ref, useContext, useEffect, useImperativeHandle, useRef, useState } from 'react';
import {
  Animated,
  type LayoutRectangle,
  Platform,
  type StyleProp,
  StyleSheet,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native';
import { AboveKeyboard } from '@/kit/fields/KeyboardSpace';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { InsideBars, useInsets } from '@/platform/insets';
import {
  hideLayer,
  LayerKey,
  leaveLayer,
  removeLayer,
  setLayerActions,
  showLayer,
  topLayer,
  updateLayer,
  useTitleId,
} from './layers';
import { move } from './motion';
import { Popover } from './Popover';
import { type Align, type Direction, placePopover } from './place';

/** What the reference of a shown element offers. */
export interface OverlayHandle {
  close(): void;
}

interface LayerProps {
  /** True: only the app closes it. Otherwise a press outside, the back key and Escape do too. */
  modal?: boolean;
  /** How dark the page behind becomes, 0 to 1. */
  overlayOpacity?: number;
  /** Takes the place of closing when the user asks to leave; of a modal one only the back key and Escape ask. */
  onCloseRequest?: () => void;
  /** Runs as soon as the element begins to go. */
  onDisappear?: () => void;
  /** Runs once the element has gone, whichever way. */
  onDisappearCompleted?: () => void;
  children?: ReactNode;
  ref?: Ref<OverlayHandle>;
}

/** The coming and going that all kinds share: `shown` runs from 0 to 1 and back. */
function useLayer(props: LayerProps, waitsForLayout = false) {
  const key = useContext(LayerKey);
  const [shown] = useState(() => new Animated.Value(0));
  const latest = useRef(props);
  latest.current = props;

  const [own] = useState(() => {
    let leaving = false;
    const close = () => {
      if (leaving) return;
      leaving = true;
      latest.current.onDisappear?.();
      leaveLayer(key);
      move(shown, 0, () => removeLayer(key), 180);
    };
    const request = () => {
      const { modal, onCloseRequest } = latest.current;
      if (leaving) return;
      if (onCloseRequest) onCloseRequest();
      else if (!modal) close();
    };
    const pressOutside = () => {
      if (!latest.current.modal) request();
    };
    return { close, request, pressOutside, enter: () => move(shown, 1) };
  });

  useImperativeHandle(props.ref, () => ({ close: own.close }), [own]);
  useEffect(() => {
    const end = setLayerActions(key, own);
    if (!waitsForLayout) own.enter();
    return () => {
      end();
      latest.current.onDisappearCompleted?.();
    };
  }, [key, own, waitsForLayout]);
  return { shown, ...own };
}

interface FrameProps {
  shown: Animated.Value;
  opacity: number;
  onPressOutside: () => void;
  children: ReactNode;
}

/** The dimmed page, the press outside, and room for the keyboard. */
function Frame({ shown, opacity, onPressOutside, children }: FrameProps) {
  const key = useContext(LayerKey);
  const dim = shown.interpolate({ inputRange: [0, 1], outputRange: [0, opacity] });
  return (
    <View style={StyleSheet.absoluteFill}>
      <Animated.View style={[styles.behind, styles.dim, { opacity: dim }]} />
      <Touch role={undefined} accessible={false} tabIndex={-1} style={styles.behind} onPress={onPressOutside} />
      <AboveKeyboard isTyping={() => topLayer()?.key === key}>{children}</AboveKeyboard>
    </View>
  );
}

/** The screen without the system's bars. */
function Between({ children }: { children: ReactNode }) {
  const { top: paddingTop, bottom: paddingBottom } = useInsets();
  return (
    <View style={[styles.fill, { paddingTop, paddingBottom }]} pointerEvents="box-none">
      <InsideBars top bottom>
        {children}
      </InsideBars>
    </View>
  );
}

export interface OverlayViewProps extends LayerProps {
  /** Places the content; centred by itself. */
  style?: StyleProp<ViewStyle>;
}

function OverlayView(props: OverlayViewProps) {
  const { shown, pressOutside } = useLayer(props);
  return (
    <Frame shown={shown} opacity={props.overlayOpacity ?? 0.4} onPressOutside={pressOutside}>
      <Between>
        <Animated.View pointerEvents="box-none" style={[styles.fill, styles.centred, { opacity: shown }, props.style]}>
          {props.children}
        </Animated.View>
      </Between>
    </Frame>
  );
}

export type Side = 'bottom' | 'top' | 'left' | 'right';

export interface PullViewProps extends LayerProps {
  side?: Side;
  /** What screen readers call it where it has no heading with `useTitleId()`. */
  name?: string;
  /** The sheet itself. */
  style?: StyleProp<ViewStyle>;
}

function PullView(props: PullViewProps) {
  const side = props.side ?? 'bottom';
  const titleId = useTitleId();
  const upright = side === 'bottom' || side === 'top';
  const { top, bottom } = useInsets();
  const [size, setSize] = useState(0);
  const { shown, pressOutside, enter } = useLayer(props, true);
  const away = size * (side === 'bottom' || side === 'right' ? 1 : -1);
  const offset = shown.interpolate({ inputRange: [0, 1], outputRange: [away, 0] });

  return (
    <Frame shown={shown} opacity={props.overlayOpacity ?? 0.5} onPressOutside={pressOutside}>
      <View style={[styles.fill, places[side]]} pointerEvents="box-none">
        <Animated.View
          role="dialog"
          aria-modal
          aria-label={props.name}
          aria-labelledby={props.name ? undefined : titleId}
          onLayout={({ nativeEvent: { layout } }) => {
            setSize(upright ? layout.height : layout.width);
            if (!size) enter();
          }}
          style={[
            styles.sheet,
            sheets[side],
            props.style,
            { transform: [upright ? { translateY: offset } : { translateX: offset }] },
            // Unseen it begins in its place: to a field beyond the edge that takes the focus, browsers scroll the whole app.
            size ? null : styles.unseen,
          ]}
        >
          {side === 'bottom' ? null : <View style={{ height: top, backgroundColor: theme.primaryColor }} />}
          <InsideBars top={side !== 'bottom'} bottom>
            {props.children}
          </InsideBars>
          {side === 'top' ? null : <View style={{ height: bottom }} />}
        </Animated.View>
      </View>
    </Frame>
  );
}

export interface PopViewProps extends LayerProps {
  /** "custom" grows out of `customBounds`; any other kind opens in the middle. */
  type?: string;
  customBounds?: LayoutRectangle;
  containerStyle?: StyleProp<ViewStyle>;
  style?: StyleProp<ViewStyle>;
}

function PopView(props: PopViewProps) {
  const { customBounds: from } = props;
  const window = useWindowDimensions();
  const { shown, pressOutside } = useLayer(props);
  const run = (start: number, end: number) => shown.interpolate({ inputRange: [0, 1], outputRange: [start, end] });
  const transform =
    props.type === 'custom' && from
      ? [
          { translateX: run(from.x + from.width / 2 - window.width / 2, 0) },
          { translateY: run(from.y + from.height / 2 - window.height / 2, 0) },
          { scaleX: run(Math.max(from.width / window.width, 0.01), 1) },
          { scaleY: run(Math.max(from.height / window.height, 0.01), 1) },
        ]
      : [{ scale: run(0.9, 1) }];
  return (
    <Frame shown={shown} opacity={props.overlayOpacity ?? 0.5} onPressOutside={pressOutside}>
      <Between>
        <Animated.View
          pointerEvents="box-none"
          style={[styles.fill, styles.centred, props.style, props.containerStyle, { opacity: shown, transform }]}
        >
          {props.children}
        </Animated.View>
      </Between>
    </Frame>
  );
}

export interface PopoverViewProps extends LayerProps {
  /** The control it points at, as measured in the window. */
  fromBounds: LayoutRectangle;
  /** What screen readers call it; a menu, of which all entries are a `menuitem`, has none. */
  name?: string;
  direction?: Direction;
  align?: Align;
  /** Space between the control and the popover. */
  directionInsets?: number;
  /** Turns to the other side where the room is short; on unless set to false. */
  autoAlign?: boolean;
  popoverStyle?: StyleProp<ViewStyle>;
}

function PopoverView(props: PopoverViewProps) {
  const titleId = useTitleId();
  const window = useWindowDimensions();
  const [size, setSize] = useState<LayoutRectangle>();
  const { shown, pressOutside, enter } = useLayer(props, true);
  const place = placePopover(
    props.fromBounds,
    size ?? { width: 0, height: 0 },
    window,
    props.direction ?? 'down',
    props.align ?? 'center',
    props.directionInsets ?? 4,
    props.autoAlign !== false,
  );
  return (
    <Frame shown={shown} opacity={props.overlayOpacity ?? 0} onPressOutside={pressOutside}>
      <Animated.View
        id={titleId}
        role={props.name ? 'dialog' : 'menu'}
        aria-label={props.name}
        style={[styles.popover, { left: place.x, top: place.y, opacity: shown, maxWidth: window.width - 16 }]}
        onLayout={({ nativeEvent: { layout } }) => {
          setSize(layout);
          if (!size) enter();
        }}
      >
        <Popover direction={place.direction} arrow={place.arrow} style={props.popoverStyle}>
          {props.children}
        </Popover>
      </Animated.View>
    </Frame>
  );
}

/** Elements above the page, each under the key that `show` gives. */
export const Overlay = {
  show: showLayer,
  update: updateLayer,
  hide: hideLayer,
  View: OverlayView,
  PullView,
  PopView,
  PopoverView,
};

const corner = 14;

const styles = StyleSheet.create({
  fill: { flex: 1 },
  centred: { alignItems: 'center', justifyContent: 'center' },
  // In a wide browser window also beside the app's column.
  behind: { ...StyleSheet.absoluteFill, position: Platform.select({ web: 'fixed' as never, default: 'absolute' }) },
  dim: { backgroundColor: theme.overlayColor },
  sheet: { backgroundColor: theme.cardColor, overflow: 'hidden' },
  unseen: { opacity: 0 },
  popover: { position: 'absolute' },
});

const places = StyleSheet.create({
  bottom: { justifyContent: 'flex-end' },
  top: { justifyContent: 'flex-start' },
  left: { flexDirection: 'row', justifyContent: 'flex-start' },
  right: { flexDirection: 'row', justifyContent: 'flex-end' },
});

const sheets = StyleSheet.create({
  bottom: { maxHeight: '90%', borderTopLeftRadius: corner, borderTopRightRadius: corner },
  top: { maxHeight: '90%', borderBottomLeftRadius: corner, borderBottomRightRadius: corner },
  left: { width: '80%' },
  right: { width: '85%' },
});
