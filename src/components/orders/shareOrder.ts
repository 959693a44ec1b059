import { openShare } from '@/components/sharing/openShare';
import { ApiConfig } from '@/core/config/apiConfig';
import { dns } from '@/core/context/site';
import { wholesale } from '@/core/context/wholesale';
import { formatFloat } from '@/core/utils/numbers';
import { toBase64 } from '@/core/utils/text';
import { amountText } from '@/models/goods/prices';
import { type DetailOrder, pictureUrl } from '@/models/orders/detailOrder';

/** Offers an order to others, as a link or a poster. */
export function shareOrder(order: DetailOrder, title: string, posterTitle: string): void {
  const { SiteLogo, SiteName, QuantityDigits } = wholesale.coreConfig;
  const facts = [
    `订单编号：${order.OddNumber}`,
    `商品种类：${order.data.length}`,
    `数量：${formatFloat(order.ProductNum, QuantityDigits)}`,
    `订单金额：${amountText(order.Payables)}`,
  ];
  const description = facts.join(' ');
  const linkUrl = `${dns.h5Domain || ApiConfig.h5Domain}/#/store/order/detail/${toBase64(order.OddNumber)}/1`;
  const imageUrl = SiteLogo && pictureUrl(SiteLogo);
  openShare(
    { title, description, imageUrl, linkUrl, type: 'news', hasWXZone: 0, hasQQZone: 0, haslink: 1 },
    {
      type: 'order',
      title: posterTitle,
      logo: SiteLogo,
      siteName: SiteName || ApiConfig.appName,
      orderInfo: order,
      qrUrl: linkUrl,
      quantityDigits: QuantityDigits,
      shareTitle: title,
      shareDescription: description,
    },
  );
}
