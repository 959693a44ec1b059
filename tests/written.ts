/*
 * Holds a table of the writes that pages send to the server, and a runner that carries out their
 * steps in a Playwright page. `write` builds each entry and cuts its step string at " | " into two
 * halves. `take` works on one half: it cuts at " > " into steps and at the first "=" into a name
 * and a text, then presses or fills in order. It knows nothing of " | ", so it has to be given the
 * halves one at a time, the preparing one first.
 */
import type { Page } from '@playwright/test';
import { before, type Listed } from './visit.ts';

/**
 * Role and route don't identify an entry. Both `ClockInMain` entries even share `given` and
 * `operation`, and differ in their steps alone, so a label or key made from an entry has to
 * include the steps.
 */
interface Write extends Listed {
  /**
   * What the page is opened with can decide which operation its button sends: `StoreContactAdd`
   * with `contactId` 0 is paired with `scrm.add.linkman`, with 1010 it is `scrm.update.linkman`.
   * The type is a bare `object`, so the compiler won't notice a misspelt key.
   */
  given?: object;
  /** What is filled in first, then the presses that send it: those are repeated. */
  steps: [prepare: string, send: string];
  /**
   * Not unique in the table, and it doesn't settle `adds`: `supplier.shop.save` stands once with
   * the flag and once without, as does `order.manual.retreat`. The flag therefore belongs to the
   * entry and can't be looked up by operation.
   */
  operation: string;
  /** Sent twice it would be there twice. */
  adds?: boolean;
}

/**
 * Takes its arguments by position to keep an entry short. An entry that leaves out the last one
 * gets `adds` false, so a new write that must not be repeated has to pass true explicitly.
 */
const write = (
  as: Listed['as'],
  route: string,
  given: object,
  steps: string,
  operation: string,
  adds = false,
): Write => {
  // The separator includes its spaces. ' | 拍照打卡' gives '' and '拍照打卡', which is how an entry says
  // that nothing needs preparing. A string without the separator would leave `send` undefined, and
  // anything after a second one would be dropped without an error, so each entry needs exactly
  // one.
  const [prepare, send] = steps.split(' | ');
  // `given` is passed on by reference, not copied. Entries built from `toShip` or `sent` share one
  // object, and a change made through one of them would show in the other.
  return { as, route, given, steps: [prepare, send], operation, adds };
};

/** Orders of the tenant: one that is only saved, one to be shipped, one on its way. */
const saved = { oddNumber: `${before(2)}9059` };
/**
 * The template is evaluated once, when the module loads, so both entries that use this object,
 * `SupplierOrderModify` and `SupplierOrderSendGoods`, carry the same order number for the whole
 * run.
 */
const toShip = { oddNumber: `${before(8)}9056`, storeId: 101 };
/**
 * Both `SupplierSendSure` entries use this object, one to confirm receipt and the other to change
 * a quantity, so an edit here alters both.
 */
const sent = { oddNumber: `${before(10)}9055`, storeId: 101, dispatchId: 90551 };
const RECYCLED = '客户… > 请输入客户名称或电话=林溪 > 搜索 > 林溪便利店 > ＋选择商品 > 砂糖橘 9斤装 > 保存';
const TINS = '＋添加商品 > ＋添加商品 > 橘子罐头 248g×24罐 > 保存 > 确定';

/** What pages write, by the operation that their buttons send. A step is a press, or a field with its text. */
export const writes: Write[] = [
  write(
    'manager',
    'AddressAdd',
    {},
    '姓名=李雷 > 电话=13800001234 > 详细地址=文三路1号 | 保存',
    'supplier.address.add',
    true,
  ),
  write('manager', 'ClockInMain', {}, ' | 拍照打卡', 'oa.check.submit', true),
  write('manager', 'ClockInMain', {}, '外出打卡 | 拍照打卡', 'oa.check.submit', true),
  write('manager', 'ClockInRuleAdd', {}, '规则名称=总部 | 保存规则', 'oa.approval.rule.edit'),
  write('manager', 'ClockInRuleAdd', {}, ' | 删除规则 > 确认', 'oa.approval.rule.del', true),
  write(
    'manager',
    'DistributionCashApply',
    {},
    '提现金额：=100 | 提交申请',
    'distribution.distributor.distributionwithdrawadd',
    true,
  ),
  write('manager', 'ReportAdd', {}, '今日工作=好 > 汇报给… > 刘洋 > 确定… | 提交', 'oa.record.submit', true),
  write('manager', 'ReportDetail', {}, '写评论 > 请输入评论内容=好 | 发送', 'oa.record.comment.submit', true),
  write(
    'manager',
    'StoreContactAdd',
    { contactId: 0 },
    '姓名：=李雷 > 电话：=13800001234 | 保存',
    'scrm.add.linkman',
    true,
  ),
  write('manager', 'StoreContactAdd', { contactId: 1010 }, '职务：=采购 | 保存', 'scrm.update.linkman'),
  write('manager', 'SupplierAccountEdit', {}, '主营：=饮料 | 保存', 'supplier.supplier.edit'),
  write(
    'manager',
    'SupplierAddOutbound',
    { inventoryId: 597 },
    '是否草稿 | 确认出库',
    'supplier.manager.saveinventory',
  ),
  write('manager', 'SupplierAddStorage', { inventoryId: 598 }, '是否草稿 | 确认入库', 'supplier.manager.saveinventory'),
  write('manager', 'SupplierGiftAdd', {}, '＋选择商品 > 精品西瓜 8424 > 保存 | 保存', 'market.gift.addgift', true),
  write('manager', 'SupplierGiftModify', {}, '备注=新 | 保存', 'market.gift.updategift'),
  write('manager', 'SupplierGiftTypeList', {}, '新增 > 类型名称=试吃 | 确定', 'mall.gifttype.insertgifttype', true),
  write('manager', 'SupplierOrderList', { orderStatus: 6 }, ' | 终止发货 > 确定', 'order.trade.stopreceiving', true),
  write(
    'manager',
    'SupplierOrderList',
    { orderStatus: 3 },
    '审核订单 > 审核意见=可以 | 通过 > 确定',
    'order.seller.adjust',
    true,
  ),
  write('manager', 'SupplierOrderList', { orderStatus: 6 }, ' | 确认收货 > 确定', 'order.trade.chkreceiving', true),
  write(
    'manager',
    'SupplierOrderList',
    { orderStatus: 11 },
    '审核取消 > 审核意见=好 | 拒绝 > 确定',
    'order.trade.auditcancel',
    true,
  ),
  write(
    'manager',
    'SupplierOrderModify',
    toShip,
    '整单减价 > 立减金额=38.5 | 确定修改 > 确定',
    'order.trade.adjustorder',
    true,
  ),
  write('manager', 'SupplierOrderSendGoods', toShip, ' | 确认发货', 'order.goods.send', true),
  write('manager', 'SupplierProductAdd', {}, '包装规格=15瓶 | 保存', 'mall.management.productsave'),
  write('manager', 'SupplierProductDetail', {}, ' | 上架销售', 'mall.management.setshelved'),
  write('manager', 'SupplierProductGiftList', {}, ' | 新增 > 水果硬糖… > 保存', 'market.gift.savegift', true),
  write('manager', 'SupplierPurchaseApply', {}, '备注=新 | 保存', 'supplier.manager.savecgrkstorage'),
  write('manager', 'SupplierPurchaseDetail', {}, ' | 取消 > 确认取消', 'supplier.manager.cancelcgrkstorage', true),
  write('manager', 'SupplierRecycleApply', { oddNumber: '' }, `${RECYCLED} | 保存`, 'order.manual.retreat', true),
  write('manager', 'SupplierRecycleDetail', {}, ' | 取消 > 确认取消', 'order.supplier.cancelorder', true),
  write(
    'manager',
    'SupplierRecycleList',
    {},
    `回收开单 > ${RECYCLED} > 保存 > 回收单号：… > 修改 > 备注=新 | 保存`,
    'order.manual.retreat',
  ),
  write('manager', 'SupplierRetailMain', {}, '复购 > 再次购买 > 客户：林溪便利店 | 增加数量', 'order.picking.change'),
  write('manager', 'SupplierRetailOrderList', {}, ' | 再次购买', 'order.picking.againbuy', true),
  write('manager', 'SupplierRetailProductList', {}, '增加数量 | 加入购物车', 'order.picking.add'),
  write('manager', 'SupplierRetreatDetail', {}, ' | 审核通过 > 售后仓…', 'order.retreat.accept', true),
  write('manager', 'SupplierSalesOrder', {}, `${TINS} | 保存`, 'supplier.submit.order', true),
  write('manager', 'SupplierSendSure', sent, ' | 确认收货并收款 > 确定', 'order.trade.chkreceiving', true),
  write('manager', 'SupplierSendSure', sent, '减少数量 | 确认送货数量', 'order.adjust.save'),
  write('manager', 'SupplierStoreAdd', {}, '联系人=王先生 | 保存', 'supplier.shop.save'),
  write('manager', 'SupplierStoreAdd', { storeId: 130 }, ' | 审核 > 审核意见=好 > 通过', 'supplier.shop.save', true),
  write(
    'manager',
    'SupplierStoreDetail',
    {},
    '跟进记录 > ＋添加跟进记录 > 跟进类型… > 电话沟通 > 跟进描述=好 | 添加',
    'scrm.add.followrecord',
    true,
  ),
  write('manager', 'SupplierStoreDetail', {}, '联系人 | 删除… > 确定', 'scrm.del.linkman', true),
  write('manager', 'SupplierVisitAdd', { storeId: 101 }, '拜访内容=好 | 提交拜访', 'supplier.signbook.add', true),
  write('manager', 'WorkMomentAdd', {}, '说点什么吧（必填）=早 | 发布', 'oa.moment.add', true),
  write('manager', 'WorkMomentList', {}, '点赞或评论 > 评论 > 请输入评论内容=好 | 发送', 'oa.moment.comment.add', true),
  write('manager', 'WorkMomentList', {}, ' | 点赞或评论 > 点赞', 'oa.moment.comment.add', true),

  write(
    'store',
    'AddressAdd',
    { fkId: 101, fkFlag: 1 },
    '姓名=李雷 > 电话=13800001234 > 详细地址=文三路1号 | 保存',
    'store.address.add',
    true,
  ),
  write(
    'store',
    'AddressList',
    { fkId: 101, fkFlag: 1 },
    '编辑王小林的地址 | 删除此收货地址 > 确定',
    'store.address.delete',
    true,
  ),
  write(
    'store',
    'AddressList',
    { fkId: 101, fkFlag: 1 },
    '编辑王小林的地址 > 详细地址=文三路1号 | 保存',
    'store.address.modify',
  ),
  write('store', 'Cart', {}, ' | 领取优惠券 > 继续领取', 'market.coupon.receive', true),
  write('store', 'Cart', {}, ' | 增加数量', 'order.cart.change'),
  write('store', 'Cart', {}, '管理 | 删除 > 确定', 'order.cart.delete'),
  write(
    'store',
    'CommentPost',
    {},
    '5分 > 请填写评价内容=好 | 立即评价',
    'mall.comments.saveorderproductscomments',
    true,
  ),
  write('store', 'CouponDetail', { couponId: 3 }, ' | 继续领取', 'market.coupon.receive', true),
  write('store', 'CouponList', { productId: 0 }, ' | 继续领取', 'market.coupon.receive', true),
  write('store', 'CreditBill', {}, ' | 按账单还款 > 还款金额（元）：=100 > 确定', 'credit.repay.prepay', true),
  write('store', 'CreditBill', {}, '按账单还款 > 还款金额（元）：=100 > 确定 | 取消还款', 'credit.repay.canel', true),
  write('store', 'CreditList', { accountId: 1 }, '全选 | 立即还款', 'credit.repay.prepay', true),
  write('store', 'FastOrder', {}, '拍照 > 添加照片 | 提交照片', 'order.takephotos.save', true),
  write('store', 'FastOrder', {}, '收藏 | 删除', 'mall.favorite.del', true),
  write('store', 'FastOrder', {}, ' | 增加数量', 'order.speed.join'),
  write('store', 'GameRecord', {}, '立即领奖 | 我要领奖', 'game.awardrecord.save', true),
  write('store', 'GroupOrderComfirm', {}, ' | 提交拼团', 'order.groupbuy.submits', true),
  write('store', 'InteractionAdd', {}, '添加图片 > 说点什么吧=好 | 发布', 'market.interaction.save', true),
  write(
    'store',
    'InteractionDetail',
    {},
    '我来评论 > 请输入评论内容=好 | 发布',
    'market.interaction.comment.add',
    true,
  ),
  write('store', 'InteractionDetail', {}, ' | 点赞 0', 'market.interaction.favorite.add'),
  write('store', 'InteractionDetail', {}, ' | 点赞 2', 'market.interaction.favorite.add'),
  write('store', 'InteractionDetail', {}, ' | 删除帖子 > 确定', 'market.interaction.delete', true),
  write('store', 'InteractionDiscover', { userId: 2 }, ' | 关注', 'market.interaction.follow.add'),
  write('store', 'LuckDraw', {}, ' | 立即抽奖', 'game.game.play'),
  write('store', 'MessageList', {}, ' | 标记全部已读 > 确认', 'info.info.readall'),
  write('store', 'NoticeDetail', { interactionId: 1 }, ' | 收到', 'market.interaction.comment.add', true),
  write('store', 'OrderConfirm', {}, ' | 提交订单', 'order.trade.submits', true),
  write('store', 'OrderDetail', {}, '立即付款 > 立即支付 | 请输入支付密码=888888 > 确定', 'payment.prepay.pay', true),
  write('store', 'OrderDetail', {}, ' | 添加图片', 'order.attachment.save', true),
  write('store', 'OrderDetail', saved, ' | 提交订单 > 确定', 'order.trade.submitorder', true),
  write('store', 'OrderList', { orderStatus: 1 }, '取消订单 > 现在不想购买 | 确定', 'order.trade.cancel', true),
  write('store', 'OrderList', { orderStatus: 6 }, ' | 立即收货 > 确定', 'order.trade.chkreceivingnew', true),
  write('store', 'OrderList', {}, '批量提交2… | 批量提交', 'order.trade.mergesubmit', true),
  write('store', 'PackageSaleDetail', {}, '增加数量 | 加入购物车', 'order.cart.packed.add', true),
  write(
    'store',
    'PerfectProfile',
    {},
    '店铺名称=好客来 > 联系人=李雷 > 所在地区… > 确定 > 详细地址=文三路1号 > 经营范围… > 调味品 > 确定 > 添加图片 > 请选择营业执照到期日期 > 确定 | 保存并提交',
    'credit.profile.save',
    true,
  ),
  write('store', 'ProductDetail', { productId: 1008 }, ' | 收藏', 'mall.favorite.add'),
  write('store', 'ProductDetail', {}, '数量=2 | 加入购物车', 'order.speed.join'),
  write(
    'store',
    'RetreatApply',
    { oddNumber: `${before(22)}9049` },
    '选择核桃乳 240ml×20罐 > 详细原因描述=受潮 > 退款渠道… > 退款至账户余额 | 提交申请',
    'order.retreat.submit',
    true,
  ),
  write('store', 'RetreatDetail', {}, ' | 取消申请 > 确认取消', 'order.retreat.cancel', true),
  write(
    'store',
    'RetreatDetail',
    { oddNumber: `TH${before(2)}1029` },
    '确认发货 > 快递公司… > 顺丰速运 > 请输入快递单号=SF1442 | 确定',
    'order.retreat.send',
    true,
  ),
  write('store', 'ScantyGoods', {}, ' | 删除 > 确认', 'mall.scanty.remove', true),
  write('store', 'StoreAccountEdit', {}, '联系电话：=13800002047 | 保存', 'store.shop.edit'),
  write(
    'store',
    'StoreManagerAdd',
    {},
    '登录账号=13800001299 > 登录密码=abc123 > 员工姓名=李雷 | 保存',
    'store.manager.add',
    true,
  ),
  write('store', 'StoreManagerList', {}, '姓名：… > 昵称=新 | 保存', 'store.manager.update'),
  write('store', 'StoreManagerList', {}, ' | 启用…', 'store.manager.update'),
];

/** Does the steps of a write, each on what stands in front; "…" stands for the rest of a name. */
export async function take(page: Page, steps: string, timeout = 15_000): Promise<void> {
  // Steps run strictly one after another, because a later one often acts on what an earlier one
  // opened. Splitting '' yields one empty string, not an empty list; the filter drops it, so an
  // empty half does nothing instead of looking for a control without a name.
  for (const step of steps.split(' > ').filter(Boolean)) {
    // Without "=" the value is undefined and the step is a press. '提现金额：=100' gives the name
    // '提现金额：', with its full-width colon, and the text '100'. A text can't itself contain "=", as
    // whatever follows a second one is lost. 'name=' gives an empty text, which still counts as
    // filling and clears the field.
    const [name, value] = step.split('=');
    // '删除…' becomes /^删除/ and so matches any name that starts that way. What precedes the "…" is
    // read as a pattern, so keep characters such as "(" or "?" out of it. A "…" elsewhere in the
    // name is taken literally.
    const what = name.endsWith('…') ? new RegExp(`^${name.slice(0, -1)}`) : name;
    // `exact` demands the whole name in the same case; Playwright ignores it for a regular
    // expression. The placeholder is the second way in, for fields that have no label.
    const named = page.getByLabel(what, { exact: true }).or(page.getByPlaceholder(what, { exact: true }));
    // A press may also land on plain text, but filling may not, since a caption that merely shows
    // the name can't take input. Hidden matches are left out, otherwise the pick of the last one
    // below could fall on something that isn't displayed.
    const found = (value === undefined ? named.or(page.getByText(what, { exact: true })) : named).filter({
      visible: true,
    });
    // Several elements may match, and an action on an ambiguous locator would throw, so the last
    // in document order is taken. `fill` replaces what the field held: '数量=2' leaves 2, whatever
    // stood there before. The timeout applies to each step, not to the whole string, so five slow
    // steps may take up to five times 15 seconds plus the pauses.
    const done = value === undefined ? found.last().click({ timeout }) : found.last().fill(value, { timeout });
    // Puts the step as written into the message, since the same button name occurs in many
    // entries, and keeps Playwright's own error as the cause. The rejection ends the loop, so the
    // steps after a failed one are not tried.
    await done.catch((cause) => Promise.reject(new Error(`"${step}" can't be done`, { cause })));
    // A second tap within the same moment would be a double one.
    await page.waitForTimeout(700);
  }
}
