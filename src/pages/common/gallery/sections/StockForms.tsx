import { useState } from 'react';
import { DepotRow, depotOf } from '@/components/stock/DepotRow';
import { ALL_DAYS, openDayFilter } from '@/components/stock/openDayFilter';
import { NO_SHIPPING, ShippingRows } from '@/components/stock/ShippingRows';
import { StockGoodsCard, StockGoodsRow } from '@/components/stock/StockGoods';
import { getImageUrl } from '@/core/utils/images';
import { Card } from '@/kit/Card';
import { Stepper } from '@/kit/fields/Stepper';
import { ListRow } from '@/kit/lists/ListRow';

const DEPOTS = ['良渚总仓', '下沙分仓'].map((Name, at) => ({ Id: at + 1, Name, IsDefault: at }));
const TEA = { name: '无糖乌龙茶 500ml×15瓶', spec: '原味', code: 'BC1001-1' };

/** What the forms of the depot are made of. */
export function StockForms() {
  const [depot, setDepot] = useState(depotOf(DEPOTS));
  const [shipping, setShipping] = useState(NO_SHIPPING);
  const [days, setDays] = useState(ALL_DAYS);
  const [count, setCount] = useState(12);
  return (
    <>
      <Card>
        <ListRow
          title="单据日期"
          detail={[days.beginTime, days.endTime].filter(Boolean).join(' 至 ')}
          placeholder="全部"
          onPress={() => openDayFilter(days, setDays)}
        />
        <DepotRow title="入库仓库" depots={DEPOTS} depot={depot} onChange={setDepot} />
      </Card>
      <StockGoodsCard title="入库商品" add="＋添加商品" onAdd={() => setCount(12)}>
        {count ? (
          <StockGoodsRow {...TEA} pic={getImageUrl('/images/oolong-tea.png', 200, 200)} onRemove={() => setCount(0)}>
            <Stepper value={count} unit="瓶" onChange={({ value }) => setCount(value)} />
          </StockGoodsRow>
        ) : null}
      </StockGoodsCard>
      <Card>
        <ShippingRows
          place="发货地址"
          required
          value={shipping}
          onChange={(part) => setShipping((now) => ({ ...now, ...part }))}
        />
      </Card>
    </>
  );
}
