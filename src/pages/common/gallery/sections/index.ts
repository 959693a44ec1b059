import type { ComponentType } from 'react';
import { Basics } from './Basics';
import { Media } from './Media';
import { Messages } from './Messages';

export const sections: { title: string; Section: ComponentType }[] = [
  { title: '按钮与表单', Section: Basics },
  { title: '提示与弹层', Section: Messages },
  { title: '图片、视频与图表', Section: Media },
];
