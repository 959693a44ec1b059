export interface StockState {
  depots: Depot[];
}

export interface Depot {
  Id: number;
  Name: string;
  Code: string;
  IsDefault: 0 | 1;
}

export const seedStock = (): StockState => ({
  depots: [
    { Id: 1, Name: '良渚总仓', Code: 'LZ', IsDefault: 1 },
    { Id: 2, Name: '下沙分仓', Code: 'XS', IsDefault: 0 },
    // The storage edition offers delivery times for what this one ships.
    { Id: 3, Name: '良品仓', Code: 'LP', IsDefault: 0 },
  ],
});

/** From whom the wholesaler buys. */
export const VENDORS =
  '山泉记饮品 冰川酒业 稻香园粮油 老灶调味品 小麦匠食品 牧野乳业 禾家食品 云柔纸业 洁雅坊日化 贝安母婴 海湾食品 果然鲜果品 余杭包装厂 钱江冷链 东海水产 桐乡糖业 安吉竹制品 义乌百货 绍兴酒厂 金华火腿 嘉善豆制品 湖州米业 宁波进出口'
    .split(' ')
    .map((Name, at) => ({ SupplierId: at + 1, Id: at + 1, Name, Tel: `0571-88${String(231000 + at * 137)}` }));
