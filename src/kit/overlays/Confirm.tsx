import { ScrollView, type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { Button } from '@/kit/Button';
import { Label } from '@/kit/Label';
import { theme } from '@/kit/theme';
import { Overlay, type OverlayViewProps } from './Overlay';

export interface ConfirmButton {
  text: string;
  /** "sure" marks the main button. */
  type?: string;
  /** Leaves everything as it is: so does the back key. */
  stays?: boolean;
  /** Closes the dialog itself, by its key. */
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
}

export interface ConfirmOptions extends Omit<OverlayViewProps, 'children'> {
  title?: string;
  description?: string;
  button?: ConfirmButton[];
  contStyle?: StyleProp<ViewStyle>;
  titleStyle?: StyleProp<TextStyle>;
  descriptionStyle?: StyleProp<TextStyle>;
}

const isMain = ({ type }: ConfirmButton) => type === 'sure';

/** The main button stands right in every question, so that nobody presses the other one out of habit. */
const mainLast = (buttons: readonly ConfirmButton[]) => [
  ...buttons.filter((button) => !isMain(button)),
  ...buttons.filter(isMain),
];

function ConfirmView({
  title,
  description,
  button,
  contStyle,
  titleStyle,
  descriptionStyle,
  ...overlay
}: ConfirmOptions) {
  // A question stays until it is answered; leaving it with the back key or Escape is the answer that stays, or the only one.
  const cancel = button?.find(({ stays }) => stays) ?? (button?.length === 1 ? button[0] : undefined);
  return (
    <Overlay.View modal overlayOpacity={0.5} onCloseRequest={() => cancel?.onPress?.()} {...overlay}>
      <View role="alertdialog" aria-modal aria-label={title} style={[styles.box, contStyle]}>
        {title ? <Label size="xl" bold style={[styles.title, titleStyle]} text={title} /> : null}
        {description ? (
          <ScrollView style={styles.text}>
            <Label style={descriptionStyle} text={description} />
          </ScrollView>
        ) : null}
        {button?.length ? (
          <View style={styles.buttons}>
            {mainLast(button).map((item) => (
              <Button
                key={item.text}
                size="md"
                type={isMain(item) ? 'primary' : 'defgray'}
                title={item.text}
                onPress={item.onPress}
                style={[styles.button, item.style]}
              />
            ))}
          </View>
        ) : null}
      </View>
    </Overlay.View>
  );
}

/** The app's question dialog. Its buttons close it with the key that `show` gives. */
export const Confirm = {
  ConfirmView,
  show: (options: ConfirmOptions): number => Overlay.show(<ConfirmView {...options} />),
  hide: Overlay.hide,
};

const styles = StyleSheet.create({
  box: {
    width: '80%',
    maxWidth: 360,
    maxHeight: '90%',
    padding: 20,
    borderRadius: theme.cardRadius,
    backgroundColor: theme.cardColor,
    boxShadow: theme.floatShadow,
  },
  title: { marginBottom: 10 },
  // Of a long text the buttons stay in sight.
  text: { flexGrow: 0, flexShrink: 1 },
  buttons: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'flex-end',
    rowGap: 10,
    marginTop: 30,
    marginRight: -10,
  },
  button: { marginHorizontal: 10, paddingHorizontal: 20 },
});
