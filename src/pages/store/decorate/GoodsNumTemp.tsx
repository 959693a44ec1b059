import { useMemo, useRef, useState } from 'react';
import { Goods } from '@/components/goods/Goods';
import { listBuying } from '@/components/goods/listBuying';
import { openProduct } from '@/components/goods/openProduct';
import { user } from '@/core/context/account';
import { flags } from '@/core/context/flags';
import type { wholesale } from '@/core/context/wholesale';
import { useRedraw } from '@/kit/useRedraw';
import type { ItemModel } from '@/models/goods/itemModel';
import { GoodsRows } from './GoodsTemp';
import { headOf, WidgetBox } from './WidgetBox';
import { classNumber, type WidgetProps } from './widget';

interface GoodsNumTempProps extends WidgetProps {
  site: typeof wholesale.coreConfig;
  /** False while prices and quantities may be those of yesterday. */
  isFresh: boolean;
}

/** Products that go into the cart from here. */
export function GoodsNumTemp({ widget, width, onLinkTo, site, isFresh }: GoodsNumTempProps) {
  const redraw = useRedraw();
  const settings = useRef(site);
  settings.current = site;
  const [buying] = useState(() =>
    listBuying({
      type: 'decorate',
      changed: redraw,
      buyer: () => {
        const { PriceDigits, QuantityDigits, EnableZeroStockBuy } = settings.current;
        return {
          buyerId: user.fkId,
          isCanBuy: true,
          priceDigits: PriceDigits,
          quantityDigits: QuantityDigits,
          enableZeroStockBuy: EnableZeroStockBuy,
        };
      },
    }),
  );
  // Cards read settings of their own: new ones get a new handler, so that all are drawn again.
  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  const opening = useMemo(() => new WeakMap<ItemModel, () => void>(), [site]);
  const openingOf = (item: ItemModel) => {
    const own = opening.get(item) ?? (() => openProduct(item));
    opening.set(item, own);
    return own;
  };
  const show = ({ 2: 'view', 3: 'three' } as const)[classNumber(widget.CssName, 'show-')] ?? 'line';

  return (
    <WidgetBox {...headOf(widget, onLinkTo, widget.MoreUrl || 'supplier/product/list')}>
      <GoodsRows
        show={show}
        items={widget.items ?? []}
        width={width}
        renderItem={(item, at, room) => (
          <Goods
            key={at}
            enableZero
            isDecorate
            showImgBig
            // Whether guests may see prices is known once the page is fresh.
            isShowPrice={isFresh || flags.isLogin}
            enableStepper={isFresh}
            isScanty={isFresh && site.IsScanty}
            priceDigits={site.PriceDigits}
            quantityDigits={site.QuantityDigits}
            show={show}
            viewWidth={room}
            {...item}
            type="normal"
            onItemClick={openingOf(item)}
            {...buying.handlers(item)}
          />
        )}
      />
    </WidgetBox>
  );
}
