import { Component, createRef, type ReactNode } from 'react';
import { type LayoutChangeEvent, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { toldBy } from '@/core/feedback';
import { FileUtils } from '@/core/utils/fileUtils';
import { AlertSelected } from '@/kit/overlays/AlertSelected';
import { Confirm } from '@/kit/overlays/Confirm';
import { PageControl } from './CustomCarousel';
import { SnapCarousel } from './SnapCarousel';
import { ZoomPicture } from './ZoomPicture';

export interface AlbumViewProps {
  images: readonly string[];
  /** The picture shown first. */
  defaultIndex?: number;
  /** Moves to another picture later. */
  index?: number;
  modalVisible?: boolean;
  /** Hears the old and the new index before the picture changes. */
  onWillChange?: (from: number, to: number) => void;
  onClosed?: () => void;
  onRenderFooter?: (index: number) => ReactNode;
  onLayout?: (event: LayoutChangeEvent) => void;
  style?: StyleProp<ViewStyle>;
}

interface State {
  index: number;
  width: number;
  height: number;
  zoomed: boolean;
}

function alert(text: string): void {
  const button = [{ text: '确定', type: 'sure', onPress: () => Confirm.hide(key) }];
  const key = Confirm.show({ title: '提示', description: text, button });
}

async function save(url: string): Promise<void> {
  if (!url) return alert('很抱歉，此图片无法下载至相册!');
  try {
    await FileUtils.downloadImage(url);
    alert('图片保存相册成功!');
  } catch (error) {
    alert(`图片保存相册失败!${toldBy(error)}`);
  }
}

/** Pictures over the whole screen, one at a time. It stands in an overlay, which also hears the back key. */
export class AlbumView extends Component<AlbumViewProps, State> {
  override state: State = {
    index: this.props.index ?? this.props.defaultIndex ?? 0,
    width: 0,
    height: 0,
    zoomed: false,
  };
  private carousel = createRef<SnapCarousel<string>>();
  private menu = createRef<AlertSelected>();

  override componentDidUpdate(before: AlbumViewProps): void {
    const { index } = this.props;
    if (index !== undefined && index !== before.index && index !== this.state.index)
      this.carousel.current?.snapToItem(index);
  }

  private change = (to: number): void => {
    this.props.onWillChange?.(this.state.index, to);
    this.setState({ index: to });
  };

  override render() {
    const { images, modalVisible = true, onClosed, onRenderFooter, onLayout, style } = this.props;
    const { index, width, height, zoomed } = this.state;
    if (!modalVisible) return null;
    return (
      <View
        style={[styles.album, style]}
        onLayout={(event) => {
          this.setState({ width: event.nativeEvent.layout.width, height: event.nativeEvent.layout.height });
          onLayout?.(event);
        }}
      >
        {width > 0 && (
          <SnapCarousel
            ref={this.carousel}
            data={images}
            sliderWidth={width}
            sliderHeight={height}
            firstItem={index}
            scrollEnabled={!zoomed}
            onSnapToItem={this.change}
            renderItem={({ item, index: i }) => (
              <ZoomPicture
                uri={item}
                label={`第${i + 1}张图片`}
                width={width}
                height={height}
                onTap={() => onClosed?.()}
                onHold={() => this.menu.current?.show('图片', ['保存图片'], '', () => save(item))}
                onZoom={(now) => this.setState({ zoomed: now })}
              />
            )}
          />
        )}
        <AlertSelected ref={this.menu} />
        {onRenderFooter ? (
          <View style={styles.footer}>{onRenderFooter(index)}</View>
        ) : (
          images.length > 1 && <PageControl index={index} total={images.length} />
        )}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  album: { ...StyleSheet.absoluteFill, backgroundColor: '#000' },
  footer: { position: 'absolute', left: 0, right: 0, bottom: 0 },
});
