import { Component, createRef } from 'react';
import { Platform, type StyleProp, StyleSheet, Text, type TextInput, type TextStyle, View } from 'react-native';
import { Label } from '@/kit/Label';
import { sheetOnUse, theme } from '@/kit/theme';
import { Input, type InputProps } from './Input';

export interface TextAreaProps extends Omit<InputProps, 'ref' | 'size' | 'multiline'> {
  /** The height follows the text. */
  autoExpanding?: boolean;
  /** Counts the characters under the input. */
  showCount?: boolean;
  textStyle?: StyleProp<TextStyle>;
}

interface State {
  /** What the user typed; until then the default text stands, also one that arrives late. */
  typed?: string;
}

export class TextArea extends Component<TextAreaProps, State> {
  override state: State = {};
  private field = createRef<TextInput>();

  /** Puts the cursor into the input. */
  onFocus() {
    this.field.current?.focus();
  }

  private type = (typed: string) => {
    this.setState({ typed });
    this.props.onChangeText?.(typed);
  };

  override render() {
    const { autoExpanding, showCount, textStyle, value, defaultValue = '', style, onChange, ...others } = this.props;
    const text = value ?? this.state.typed ?? defaultValue;
    const input = (
      <Input
        {...others}
        ref={this.field}
        multiline
        textAlignVertical="top"
        value={text}
        onChange={showCount ? undefined : onChange}
        onChangeText={this.type}
        style={[styles.input, autoExpanding ? styles.growing : null, style, mirrors && autoExpanding && styles.over]}
      />
    );
    const field =
      mirrors && autoExpanding ? (
        <View>
          <Text aria-hidden style={[styles.input, styles.growing, styles.mirror, style, styles.unseen]}>
            {`${text}\u200b`}
          </Text>
          {input}
        </View>
      ) : (
        input
      );
    if (!showCount) return field;
    return (
      <View>
        {field}
        <Label
          type="gray"
          size="xs"
          number
          align="right"
          style={textStyle}
          text={`${text.length}/${others.maxLength}`}
        />
      </View>
    );
  }
}

// Inputs of phones grow with their text by themselves; in the browser an unseen copy of the text gives the height.
const mirrors = Platform.OS === 'web';

const styles = sheetOnUse(() =>
  StyleSheet.create({
    input: {
      width: '100%',
      minHeight: 80,
      paddingVertical: 8,
      paddingHorizontal: 12,
      lineHeight: Math.round(1.35 * theme.labelFontSizeMD),
    },
    growing: { minHeight: 30, paddingVertical: 5 },
    mirror: { fontFamily: theme.fontFamily, fontSize: theme.labelFontSizeMD, borderWidth: theme.hairline },
    unseen: { opacity: 0 },
    over: { position: 'absolute', top: 0, bottom: 0, height: '100%', overflow: 'hidden' },
  }),
);
