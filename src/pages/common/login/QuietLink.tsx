import { Button, type ButtonProps } from '@/kit/Button';

/** The way aside, below a page's main button. */
export function QuietLink(props: Pick<ButtonProps, 'title' | 'onPress'>) {
  return <Button type="quiet" {...props} />;
}
