import { memo } from 'react';
import { Html } from '@/components/site/Html';
import type { wholesale } from '@/core/context/wholesale';
import { theme } from '@/kit/theme';
import { CarouselTemp } from './CarouselTemp';
import { GoodsNumTemp } from './GoodsNumTemp';
import { GoodsTemp } from './GoodsTemp';
import { ImgGroupTemp } from './ImgGroupTemp';
import { LineTemp } from './LineTemp';
import { GroupBuyTemp, PanicBuyTemp, PreSaleTemp } from './MarketTemp';
import { NavTemp } from './NavTemp';
import { PackedSaleTemp } from './PackedSaleTemp';
import { PictureTemp } from './PictureTemp';
import { TipsTemp } from './TipsTemp';
import { TitleTemp } from './TitleTemp';
import { VideoTemp } from './VideoTemp';
import { WidgetBox } from './WidgetBox';
import type { WidgetProps } from './widget';

interface WidgetViewProps extends WidgetProps {
  site: typeof wholesale.coreConfig;
  /** False while the page is that of an earlier visit. */
  isFresh: boolean;
  onClickNotice: (id: number) => void;
}

const parts = {
  Carousel: CarouselTemp,
  Picture: PictureTemp,
  PictureSet: ImgGroupTemp,
  Title: TitleTemp,
  Line: LineTemp,
  Navigation: NavTemp,
  Video: VideoTemp,
  GroupBuy: GroupBuyTemp,
  PreSale: PreSaleTemp,
  PanicBuy: PanicBuyTemp,
  PackedSale: PackedSaleTemp,
};

const isPart = (name: string): name is keyof typeof parts => name in parts;

/** One part of the page by its kind; of an unknown kind nothing is drawn. */
export const WidgetView = memo(function WidgetView({ site, isFresh, onClickNotice, ...common }: WidgetViewProps) {
  const { WidgetName = '', Datas } = common.widget;
  if (WidgetName === 'Notice') return <TipsTemp widget={common.widget} onClickNotice={onClickNotice} />;
  if (WidgetName === 'Products') return <GoodsTemp {...common} priceDigits={site.PriceDigits} />;
  if (WidgetName === 'ProductsCart') return <GoodsNumTemp {...common} site={site} isFresh={isFresh} />;
  if (WidgetName === 'Content') {
    return (
      <WidgetBox style={{ padding: theme.cardPadding }}>
        <Html source={String(Datas?.[0]?.Content ?? '')} />
      </WidgetBox>
    );
  }
  if (!isPart(WidgetName)) return null;
  const Part = parts[WidgetName];
  return <Part {...common} />;
});
