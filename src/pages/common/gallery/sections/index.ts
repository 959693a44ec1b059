import type { ComponentType } from 'react';
import { Basics } from './Basics';
import { Messages } from './Messages';

export const sections: { title: string; Section: ComponentType }[] = [
  { title: '按钮与表单', Section: Basics },
  { title: '提示与弹层', Section: Messages },
];
