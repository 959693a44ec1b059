import { type Call, type Operations, refuse } from '../call.ts';
import { clerkOf, customersOf } from '../customers/standing.ts';
import { stamp } from '../dates.ts';
import { goalsOf, percent } from '../figures/goals.ts';
import { salesOf, sumOf } from '../ledger.ts';
import { isIn, type Span, spanAround, spanOf, steps } from '../periods.ts';
import {
  type Commission,
  commissionsOf,
  distributors,
  earned,
  inPoints,
  layer,
  nameOf,
  withdraw,
  withdrawable,
  withdrawals,
} from './distributors.ts';

/** Who calls: a store, or a member of staff. */
const me = ({ caller }: Call) => (caller.flag === 1 ? caller.partyId : caller.managerId);

const mode = (call: Call) => (inPoints(call) ? 2 : 1);
const worth = (call: Call, amount: number) => (inPoints(call) ? `${amount}积分` : `¥${amount.toFixed(2)}`);

function figures(call: Call) {
  const rows = commissionsOf(call, me(call));
  const customers = layer(call, me(call), 1);
  const month = spanAround('month');
  return {
    CumulativeCommission: earned(rows),
    UnSettlementCommission: earned(rows.filter((one) => !one.SettlementTime)),
    MonthCommission: earned(rows.filter((one) => isIn(month, one.order.AddTime))),
    WithdrawableAmount: withdrawable(call, me(call)),
    AllDistributor: customers.length,
    MonthDistributor: customers.filter((one) => isIn(month, one.AddTime)).length,
    DistributionCommissionMode: inPoints(call) ? 'integral' : 'cash',
  };
}

/** What a store must have bought before it may bring others. */
const TARGET = 2000;

function limit(call: Call) {
  const { caller } = call;
  const orders = salesOf(call.state, 0).filter((one) => one.StoreId === caller.partyId);
  return {
    Register: 'True',
    Consume: caller.flag === 1 ? sumOf(orders, (one) => one.PaidMoney - one.Refunded) : TARGET,
    Target: TARGET,
    ApplyStatus: distributors(call).find((one) => one.Id === me(call))?.Status ?? 0,
  };
}

function apply(call: Call): number {
  const { Consume, Target, ApplyStatus } = limit(call);
  if (ApplyStatus > 0) refuse('您已提交过申请，请勿重复提交');
  if (Consume < Target) refuse('您的累计消费还没有达到要求');
  const rows = distributors(call);
  const old = rows.find((one) => one.Id === me(call));
  if (old) old.Status = 1;
  else rows.push({ Id: me(call), Status: 1, AddTime: stamp(new Date()) });
  return 1;
}

function subDistributors(call: Call) {
  const [first, second] = [layer(call, me(call), 1), layer(call, me(call), 2)];
  const rows = commissionsOf(call, me(call));
  const data = call.page(call.number('Layer', 1) === 2 ? second : first).map((store) => {
    const amount = earned(rows.filter((one) => one.order.StoreId === store.Id));
    const [Cash, POINT] = inPoints(call) ? [0, amount] : [amount, 0];
    return { DistributorId: store.Id, Name: store.Name, addTime: store.AddTime, Cash, POINT };
  });
  return { data, layonecount: first.length, laytwocount: second.length };
}

function orders(call: Call) {
  const word = call.text('Keyword');
  const byOrder = new Map<number, Commission[]>();
  for (const one of commissionsOf(call, me(call))) {
    if (!(one.order.OddNumber + one.order.UserName).includes(word)) continue;
    byOrder.set(one.order.Id, [...(byOrder.get(one.order.Id) ?? []), one]);
  }
  const rows = [...byOrder.values()].flatMap((lines) => {
    const [first] = lines;
    if (!first) return [];
    const { Id, UserName: BuyerName, OddNumber, PayTypeId, Status, PayStatus, AddTime } = first.order;
    return [
      {
        Id,
        Relationallevel: first.depth,
        BuyerName,
        OddNumber,
        PayTypeId,
        OrderStatus: Status,
        PayStatus,
        OrderTime: AddTime,
        AddTime,
        DistributionCommissionMode: mode(call),
        DistributionCommission: earned(lines),
      },
    ];
  });
  return call.counted(rows);
}

const goods = (call: Call) =>
  call.counted(
    commissionsOf(call, me(call))
      .filter((one) => one.order.Id === call.number('DistributionOrderId'))
      .map(({ item, amount }) => ({
        GoodsPic: item.DefaultPic,
        ProductName: item.ProductName,
        SpecValue: item.SpecValue,
        UnitPrice: item.AuxPrice,
        Quantity: item.AuxQty,
        DistributionCommissionStr: worth(call, amount),
      })),
  );

/** Commissions to be settled (1) or settled (2); of all, or of what one sub-distributor's purchases brought. */
function commissions(call: Call) {
  const through = call.number('DistributorId');
  const isSettled = call.number('Status', 1) === 2;
  const rows = commissionsOf(call, me(call)).filter(
    (one) => !!one.SettlementTime === isSettled && (!through || one.order.StoreId === through),
  );
  const data = call.page(rows).map(({ depth, order, item, amount, SettlementTime }) => ({
    CustomerLevel: depth === 1 ? '一级客户' : '二级客户',
    BuyerName: order.UserName,
    OddNumber: order.OddNumber,
    DistributionCommissionMode: mode(call),
    DistributionCommission: amount,
    DistributionCommissionStr: worth(call, amount),
    DefaultPic: item.DefaultPic,
    GoodsName: item.ProductName,
    SpecValue: item.SpecValue,
    Price: item.AuxPrice,
    Quantity: item.AuxQty,
    AddTime: order.AddTime,
    SettlementTime,
  }));
  return { count: rows.length, data };
}

/** All time, this week, this month, last month. */
const spanRanked = (type: number): Span =>
  [spanAround('week'), spanAround('month'), spanAround('month', 1)][type - 1] ?? { from: '', to: '9' };

function ranking(call: Call) {
  const span = spanRanked(call.number('TimeType'));
  return distributors(call)
    .filter((one) => one.Status === 2)
    .map(({ Id }) => {
      const Name = nameOf(call, Id);
      const amount = earned(commissionsOf(call, Id).filter((one) => isIn(span, one.order.AddTime)));
      const [AmountCount, IntegralCount] = inPoints(call) ? [0, amount] : [amount, 0];
      const count = layer(call, Id, 1).filter((one) => isIn(span, one.AddTime)).length;
      return { Name, count, AmountCount, IntegralCount, amount };
    });
}

function cashOut(call: Call): void {
  const account = call.number('CashAccountId');
  const way = inPoints(call) ? '积分' : account ? '银行卡' : '账户余额';
  withdraw(call, me(call), call.number('Amount'), way);
}

/* Customers that the staff have won */

const wonIn = (call: Call, span: Span) =>
  customersOf(call.state, clerkOf(call, 0)).filter((one) => one.Passed === 1 && isIn(span, one.AddTime)).length;

const won = (call: Call) => ({
  ExpandCount: wonIn(call, { from: '', to: '9' }),
  CurMonthExpandCount: wonIn(call, spanAround('month')),
});

function goal(call: Call) {
  const span = spanOf(call.text('TokerTime'));
  const [NewExpandCount, GoalExpandCount] = [wonIn(call, span), goalsOf(call.state, clerkOf(call, 0), span).Expansion];
  return { ExpandCompletionRatio: percent(NewExpandCount, GoalExpandCount), NewExpandCount, GoalExpandCount };
}

export const operations: Operations = {
  'distribution.distributor.datastatistics': (call) => [figures(call)],
  'distribution.distributor.addcustomersummary': (call) => {
    const customers = layer(call, me(call), 1);
    return steps(spanOf(call.text('QueryDate'))).map(({ Label, span }) => {
      return { AuditTime: Label.slice(5), DistributorCount: customers.filter((one) => isIn(span, one.AddTime)).length };
    });
  },
  'distribution.distributor.limit': limit,
  'distribution.distributor.apply': apply,
  'distribution.distributor.subdistributor': subDistributors,
  'distribution.distributor.order': orders,
  'distribution.distributor.products': goods,
  'distribution.distributor.distributioncommission': commissions,
  'distribution.distributor.subdistributioncommission': commissions,
  'distribution.distributor.rank': (call) => call.counted(ranking(call).sort((a, b) => b.count - a.count)),
  'distribution.distributor.commission': (call) => call.counted(ranking(call).sort((a, b) => b.amount - a.amount)),
  'distribution.distributor.distributionwithdrawadd': cashOut,
  'distribution.distributor.distributionwithdrawlist': (call) =>
    call.counted(
      withdrawals(call).filter((one) => one.Distributor === me(call) && one.Status === call.number('Status')),
    ),

  'supplier.expandcustomer.total': (call) => [won(call)],
  'supplier.expandcustomer.completionratio': goal,
  'supplier.expandcustom.statistics': (call) =>
    steps(spanOf(call.text('QueryDate'))).map(({ Label, span }) => ({ Label, CustomCount: wonIn(call, span) })),
};
