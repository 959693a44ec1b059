import type { ComponentType } from 'react';
import { NoData } from '@/kit/lists/NoData';
import { openSheet } from '@/kit/overlays/Sheet';
import type { PageProps } from '@/pages/BasePage';
import { lazyPage } from '../../lazyPage';
import { shownPages } from '../shownPages';

type Embedded = ComponentType<PageProps & { showTitleBar: boolean; callback: () => void }>;

let Page: Embedded | undefined;

/** Lets a store set a new payment password without the old one. The result closes it. */
export function forgetPassword(): () => void {
  const load = shownPages.ForgetPayPwd;
  if (load) Page ??= lazyPage(load).Page as Embedded;
  return openSheet({
    title: '忘记密码',
    height: 400,
    render: (close) => (Page ? <Page showTitleBar={false} callback={close} /> : <NoData text="即将开放" />),
  });
}
