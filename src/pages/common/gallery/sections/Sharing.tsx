import { ClerkCustomer } from '@/components/customers/ClerkCustomer';
import { CommentCont } from '@/components/feed/CommentCont';
import { CommentView } from '@/components/feed/CommentView';
import { openReply } from '@/components/feed/reply';
import { DealingItem } from '@/components/payment/DealingItem';
import { SupplierPayButton } from '@/components/payment/SupplierPayButton';
import { openPoster, openShare } from '@/components/sharing/openShare';
import { ApiConfig } from '@/core/config/apiConfig';
import { getImageUrl } from '@/core/utils/images';
import { Button } from '@/kit/Button';
import { Card } from '../Card';

const linkUrl = `${ApiConfig.h5Domain}/#/supplier/product/detail?pid=1001&sid=8&ikcqr=1_101_1`;
const logo = '/images/site.png';
const product = {
  defaultPic: '/images/oolong-tea.png',
  productName: '无糖乌龙茶 500ml×15瓶 整箱装 0糖0脂',
  viceTitle: '冷藏风味更佳，整箱批发价',
};
const poster = { type: 'product', title: '好东西，值得分享', logo, product, price: 42, sharePrice: 1, qrUrl: linkUrl };
const shared = { type: 'news', title: product.productName, description: product.viceTitle, linkUrl };

const orderPoster = () =>
  openPoster({
    type: 'order',
    title: '分享订单给好友',
    logo,
    siteName: '百川食品批发',
    orderInfo: {
      BuyerName: '林溪便利店',
      OddNumber: 'D202601050012',
      data: [1, 2, 3],
      ProductNum: 18,
      Payables: 683.5,
    },
    quantityDigits: 0,
    qrUrl: `${ApiConfig.h5Domain}/#/store/order/detail/RDIwMjYwMTA1MDAxMg==/1`,
  });

const pictures = ['milk', 'soda-crackers', 'lager', 'water', 'tag'].map((name) => ({
  imageUrl: getImageUrl(`/images/${name}.png`),
}));

const owed = { orderNumber: 'D202601050012', name: '林溪便利店', amount: 683.5, preAmount: 0, payAmount: 42 };
const customer = {
  company: '林溪便利店',
  name: '王女士',
  phone: '13800002046',
  addr: '浙江省杭州市余杭区五常大道168号1幢底商',
  tags: ['重点客户', '月结'],
};

/** Sharing, comments, and how staff see customers. */
export function Sharing() {
  return (
    <>
      <Card title="分享" row>
        <Button title="分享商品" onPress={() => openShare({ ...shared, haslink: 1 }, poster)} />
        <Button title="订单海报" onPress={orderPoster} />
      </Card>
      <Card title="商品评价">
        <CommentCont
          content="<b>日期很新鲜</b>，包装结实。<br>下次还来！"
          commentImages={pictures}
          commentReplys={[{ time: '2026-01-05 10:20', content: '感谢支持，期待您再次光临。' }]}
        />
      </Card>
      <Card title="互动评论" flush>
        <CommentView interactionId={3} />
        <Button title="写评论" onPress={() => openReply({ interactionId: 3 })} />
      </Card>
      <Card title="往来" flush>
        <DealingItem {...owed} typeText="订单" hasCheckBox checkStatus={1} />
        <DealingItem {...owed} mode="order" typeText="预存款" />
        <DealingItem {...owed} mode="list" dealingAmount={0} />
        <DealingItem {...owed} mode="erp" dealingAmount={-12.5} />
      </Card>
      <Card title="客户" flush>
        <ClerkCustomer {...customer} distance={1500} />
        <ClerkCustomer {...customer} type="choose" distance={-1} />
        <ClerkCustomer
          {...customer}
          type="detail"
          levelName="金牌客户（年框协议）"
          typeName="便利店"
          tagName="预警"
          showTag
        />
      </Card>
      <Card row>
        <SupplierPayButton orderIds="9060" />
      </Card>
    </>
  );
}
