import type { ComponentType } from 'react';
import { Basics } from './Basics';
import { Business } from './Business';
import { Choices } from './Choices';
import { Forms, Steppers } from './Controls';
import { GoodsCards } from './GoodsCards';
import { Icons } from './Icons';
import { Media } from './Media';
import { Messages } from './Messages';
import { Offers } from './Offers';
import { Screens } from './Screens';
import { Sharing } from './Sharing';
import { StockForms } from './StockForms';
import { Tabs } from './Tabs';

export const sections: { title: string; Section: ComponentType }[] = [
  { title: '页面的组成', Section: Screens },
  { title: '按钮与表单', Section: Basics },
  { title: '提示与弹层', Section: Messages },
  { title: '选择与角标', Section: Choices },
  { title: '页签与轮播', Section: Tabs },
  { title: '图片、视频与图表', Section: Media },
  { title: '数量', Section: Steppers },
  { title: '表单控件', Section: Forms },
  { title: '商品卡片', Section: GoodsCards },
  { title: '仓库单据', Section: StockForms },
  { title: '优惠与活动', Section: Offers },
  { title: '页面公用', Section: Business },
  { title: '分享、评论与客户', Section: Sharing },
  { title: '标题栏与图标', Section: Icons },
];
