import { Button, type ButtonProps } from '@/kit/Button';
import { theme } from '@/kit/theme';

/** The way aside, below a page's main button. */
export function QuietLink(props: Pick<ButtonProps, 'title' | 'onPress'>) {
  return <Button type="link" titleStyle={{ color: theme.textSecond, fontSize: theme.labelFontSizeSM }} {...props} />;
}
