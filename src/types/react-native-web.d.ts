import type { ComponentProps, ReactElement } from 'react';

declare module 'react-native' {
  /** Browsers only: an element of the page that takes styles as every view does. */
  export function unstable_createElement(tag: string, props: ComponentProps<'svg'> | object): ReactElement;
}
