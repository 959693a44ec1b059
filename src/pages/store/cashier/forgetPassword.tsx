import type { ComponentType } from 'react';
import type { PageProps } from '@/frame/BasePage';
import { lazyPage } from '@/frame/lazyPage';
import { openSheet } from '@/kit/overlays/Sheet';
import { shownPages } from '../shownPages';

type Embedded = ComponentType<PageProps & { showTitleBar: boolean; callback: () => void }>;

const Page = lazyPage(shownPages.ForgetPayPwd).Page as Embedded;

/** Opens a sheet to set a new payment password without the old one. Call the returned function to close it. */
export const forgetPassword = (): (() => void) =>
  openSheet({ title: '忘记密码', height: 400, render: (close) => <Page showTitleBar={false} callback={close} /> });
