import { Component, createRef } from 'react';
import { Image, StyleSheet, type TextInput, type TextInputProps, View } from 'react-native';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import { Input, type InputChange } from './Input';

export type AInputType = 'phone' | 'psd' | 'authImg' | 'authGet' | 'invite' | 'company';

export interface AInputChange {
  value: string;
  name?: string;
  event: InputChange;
}

export interface AInputProps
  extends Pick<
    TextInputProps,
    | 'value'
    | 'placeholder'
    | 'placeholderTextColor'
    | 'editable'
    | 'returnKeyType'
    | 'returnKeyLabel'
    | 'blurOnSubmit'
    | 'keyboardType'
    | 'maxLength'
    | 'autoComplete'
  > {
  type?: AInputType;
  name?: string;
  onBindInputChange?: (change: AInputChange) => void;
  onBindBlur?: TextInputProps['onBlur'];
  /** The keyboard's return key. */
  onSubmitPress?: () => void;
}

interface State {
  /** The picture code as a data address. */
  codeBase64: string;
  msg: string;
  /** The code button's state; the page enables it once a code may be asked for. */
  disabled: boolean;
  notifyTime?: number;
  showsPassword: boolean;
}

/** Asks the server for a code; `done` runs only when it was sent. */
export type CodeRequest = (done: (answer?: { codeBase64?: string }) => void) => void;

const icons = {
  phone: 'phone',
  psd: 'psd',
  authImg: 'auth',
  authGet: 'auth',
  invite: 'invite',
  company: 'company',
} as const;
const GET_CODE = '获取验证码';
const SECONDS = 60;

/** One row of the login and registration forms. */
export class AInput extends Component<AInputProps, State> {
  override state: State = { codeBase64: '', msg: GET_CODE, disabled: true, showsPassword: false };
  /** Set by the page: how this row gets its code. */
  bindCallBack?: CodeRequest;
  private field = createRef<TextInput>();
  private countdown?: ReturnType<typeof setInterval>;

  private here = false;

  override componentDidMount() {
    this.here = true;
  }

  override componentWillUnmount() {
    this.here = false;
    clearInterval(this.countdown);
  }

  /** Puts the cursor into the input. */
  onFocus() {
    this.field.current?.focus();
  }

  change = () => this.setState(({ showsPassword }) => ({ showsPassword: !showsPassword }));

  bindPicVerifyCode = () => {
    this.bindCallBack?.((answer) => {
      if (answer?.codeBase64) this.setState({ codeBase64: `data:image/png;base64,${answer.codeBase64}` });
    });
  };

  bindSmsVerifyCode = () => {
    if (!this.state.disabled) this.bindCallBack?.(this.startCountdown);
  };

  private startCountdown = () => {
    clearInterval(this.countdown);
    if (!this.here) return;
    const end = Date.now() + (SECONDS - 1) * 1000;
    const tick = () => {
      const left = Math.round((end - Date.now()) / 1000);
      if (left > 0) {
        this.setState({ disabled: true, notifyTime: left, msg: `${left}s后重新获取` });
        return;
      }
      clearInterval(this.countdown);
      this.setState({ disabled: false, notifyTime: 0, msg: GET_CODE });
    };
    this.countdown = setInterval(tick, 1000);
    tick();
  };

  private renderExtra() {
    const { codeBase64, msg, disabled, showsPassword } = this.state;
    switch (this.props.type) {
      case 'psd':
        return (
          <Touch aria-label={showsPassword ? '隐藏密码' : '显示密码'} onPress={this.change} style={styles.eye}>
            <Icon icon="eye" iconActive="eye_close" checked={!showsPassword} size={20} />
          </Touch>
        );
      case 'authImg':
        return (
          <Touch aria-label="换一张图片验证码" onPress={this.bindPicVerifyCode} style={styles.picture}>
            {codeBase64 ? <Image source={{ uri: codeBase64 }} resizeMode="stretch" style={styles.code} /> : null}
          </Touch>
        );
      case 'authGet':
        return (
          <Touch disabled={disabled} onPress={this.bindSmsVerifyCode} style={styles.get}>
            <Label type={disabled ? 'lightgray' : 'accent'} size="sm" number text={msg} />
          </Touch>
        );
      default:
        return null;
    }
  }

  override render() {
    const { type, name, onBindInputChange, onBindBlur, onSubmitPress, ...others } = this.props;
    return (
      <View style={styles.row}>
        <Icon icon={type && icons[type]} size={20} />
        <Input
          {...others}
          ref={this.field}
          name={name}
          secureTextEntry={type === 'psd' && !this.state.showsPassword}
          autoCapitalize="none"
          autoCorrect={false}
          onChange={(event) => {
            // A code that was copied may bring a blank along.
            const value = type === 'invite' ? event.text.trim() : event.text;
            onBindInputChange?.({ value, name, event });
          }}
          onBlur={onBindBlur}
          onSubmitEditing={onSubmitPress}
          style={styles.input}
        />
        {this.renderExtra()}
      </View>
    );
  }
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      height: 48,
      marginBottom: 15,
      paddingLeft: 14,
      borderWidth: 1,
      borderColor: theme.hairlineColor,
      borderRadius: 8,
      backgroundColor: theme.cardColor,
      overflow: 'hidden',
    },
    input: {
      flex: 1,
      height: '100%',
      paddingHorizontal: 10,
      borderWidth: 0,
      outlineWidth: 0,
      outlineStyle: 'solid',
      backgroundColor: 'transparent',
    },
    eye: { width: theme.touchSize, height: theme.touchSize, alignItems: 'center', justifyContent: 'center' },
    picture: { width: 88, height: 46, backgroundColor: theme.fieldColor },
    code: { width: 88, height: 46 },
    get: {
      minHeight: theme.touchSize,
      justifyContent: 'center',
      paddingHorizontal: 14,
      borderLeftWidth: theme.hairline,
      borderLeftColor: theme.hairlineColor,
    },
  }),
);
