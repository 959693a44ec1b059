import { day } from '../dates.ts';
import { cents } from '../money.ts';
import { SITE } from '../site/site.ts';

export interface GoodsState {
  categories: Category[];
  brands: Brand[];
  /** With their goods (variants), units, ladders and stock. */
  products: Product[];
}

export interface Category {
  Id: number;
  ParentId: number;
  TypeId: number;
  CateName: string;
  CateImg: string;
}

export interface Brand {
  Id: number;
  Name: string;
  Logo: string;
  Area: string;
}

/** One step of a price ladder; quantities count the unit under whose rate it stands. */
export interface Step {
  MinQuantity: number;
  MaxQuantity: number;
  Price: number;
  Integral: number;
}

/** `Translated` base units make one of this unit; the base unit itself has the id 0. */
export interface Unit {
  Id: number;
  Name: string;
  Translated: number;
  BarCode: string;
  IsDefaultUnit: 0 | 1;
  IsMinSaleUnit: 0 | 1;
}

/** One value of those that make a variant: red, of the colours. */
export interface SpecPart {
  Id: number;
  SpecName: string;
  SpecValue_Text: string;
}

/** One variant of a product (a flavour, a size): what is put into a cart. */
export interface Goods {
  GoodsId: number;
  ProductId: number;
  GoodsCode: string;
  BarCode: string;
  SpecValue: string;
  /** Which variant it is, where the product differs in more than one way. */
  Specs?: SpecPart[];
  DefaultPic: string;
  /** What can be sold, and what lies in each depot, in base units. */
  Stock: number;
  Depots: Record<number, number>;
  /** Ladders by unit rate, as text. */
  UnitPrices: Record<string, Step[]>;
  Price: number;
  SalesPrice: number;
}

export interface Product {
  ProductId: number;
  ProductName: string;
  ViceTitle: string;
  ProductCode: string;
  BarCode: string;
  CategoryId: number;
  CategoryName: string;
  BrandId: number;
  BrandName: string;
  DefaultPic: string;
  PackageSpec: string;
  /** Base unit, and the unit shown first with its rate. */
  Unit: string;
  AuxUnit: string;
  AuxRate: number;
  AuxiliaryUnits: Unit[];
  /** Retail price of a base unit, and sales price of the unit shown first. */
  Price: number;
  SalesPrice: number;
  /** 0 money, 1 points, 2 money and points. */
  SaleMode: number;
  SalesIntegral: number;
  IsDeduction: number;
  DeductRate: number;
  BuyLowerLimit: number;
  BuyUpperLimit: number;
  MultipleBuy: number;
  ZeroStockBuy: number;
  Shelved: 0 | 1;
  Status: 0 | 1;
  Sells: number;
  /** Kilograms of one base unit. */
  Weight: number;
  DisplayTags: { TagName: string }[];
  SpecName: string;
  AddTime: string;
  Intro: string;
  /** Of products that staff have written. */
  Pics?: string[];
  Guarantee?: string;
  Goods: Goods[];
}

const CATEGORIES = `饮料 drinks: 碳酸饮料 茶饮料 果汁 饮用水 功能饮料 咖啡 乳饮料 植物蛋白
粮油 rice-and-oil: 大米 面粉 食用油 调味品
零食 snacks: 饼干 坚果 糖果巧克力 膨化食品 水果
乳品 dairy: 常温奶 低温奶 奶酪黄油
酒水 beer-and-wine: 啤酒 白酒 葡萄酒
方便面 noodles: 桶面 袋面 粉丝米线
日化 household: 洗衣清洁 洗发沐浴 口腔护理 门店用品
纸品 paper: 卷纸 抽纸 湿巾
母婴 baby: 奶粉辅食 纸尿裤
罐头 tins: 水果罐头 肉类罐头`;

const BRANDS = `山泉记 spring 浙江|冰川 glacier 黑龙江|稻香园 paddy 江苏|老灶 stove 四川|小麦匠 baker 上海|牧野 meadow 内蒙古|禾家 harvest 山东|云柔 cloud 广东|洁雅坊 clean 广东|贝安 baby 浙江|海湾 bay 福建|果然鲜 fruit 江西`;

/**
 * name | category | brand | picture | base unit | unit shown first and its rate | its ladder | its retail price |
 * stock in that unit | tags | kinds. No rate: the base unit is sold alone. A price of "9.9+300" takes points too, one
 * of "128-2000" may be paid in part with that many.
 */
const PRODUCTS = `无糖乌龙茶 500ml×15瓶|茶饮料|山泉记|oolong-tea|瓶|箱15|42 10:40.5 50:38.8|60|186|热销|原味,茉莉,桂花
柠檬红茶 1L×8瓶|茶饮料|山泉记|lemon-tea|瓶|箱8|36.8|48|54|新品|
港式奶茶 350ml×15瓶|茶饮料|老灶|milk-tea|瓶|箱15|58.5|75|12||
冰糖雪梨 250ml×24盒|果汁|果然鲜|pear-drink|盒|箱24|31.2|48|0||
鲜橙汁 1L×12盒|果汁|果然鲜|orange-juice|盒|箱12|96 5:93|118|73||
苹果汁 300ml×15瓶|果汁|果然鲜|apple-juice|瓶|箱15|52.5|67.5|95||
天然饮用水 550ml×24瓶|饮用水|山泉记|water|瓶|箱24|24 20:22.8 100:21.5|36|860|热销|
苏打水 400ml×24瓶|饮用水|山泉记|soda-water|瓶|箱24|45.6|72|128||原味,柠檬
可乐 330ml×24罐|碳酸饮料|冰川|cola|罐|箱24|46.8 10:45.6|60|240|热销|
橘子汽水 275ml×12瓶|碳酸饮料|冰川|orange-soda|瓶|箱12|38.4|54|66|新品|
维生素功能饮料 250ml×24罐|功能饮料|冰川|energy-drink|罐|箱24|98 10:96|120|150||
美式黑咖啡 270ml×15瓶|咖啡|小麦匠|black-coffee|瓶|箱15|78|105|44||
核桃乳 240ml×20罐|植物蛋白|禾家|walnut-drink|罐|箱20|62|80|88|礼盒|
乳酸菌饮品 100ml×40瓶|乳饮料|牧野|probiotic-drink|瓶|箱40|44|60|130||原味,草莓
东北珍珠米 10kg|大米|稻香园|pearl-rice|袋||52.8 10:51.5 50:49.9|65|420|热销|
长粒香米 5kg|大米|稻香园|jasmine-rice|袋||31.5 10:30.8|39.9|260||
高筋面粉 2.5kg|面粉|稻香园|bread-flour|袋||14.9|18.8|310||
压榨花生油 5L|食用油|禾家|peanut-oil|桶|箱4|456 5:448|520|64||
菜籽油 1.8L|食用油|禾家|rapeseed-oil|瓶|箱6|155.4|180|58||
酿造酱油 800ml×12瓶|调味品|老灶|soy-sauce|瓶|箱12|88.8|118|102||
郫县豆瓣酱 500g×12瓶|调味品|老灶|chilli-bean-paste|瓶|箱12|102|132|49||
精制食盐 400g×50袋|调味品|海湾|salt|袋|箱50|75|100|200||
黄油曲奇 908g 礼盒|饼干|小麦匠|butter-cookies|盒||28.9 12:27.5|39.9|164||
苏打饼干 400g×12袋|饼干|小麦匠|soda-crackers|袋|箱12|93.6|118.8|37||葱油,芝麻
每日坚果 750g|坚果|禾家|daily-nuts|盒||59.9 6:57.9|89|92||
炭烧腰果 500g|坚果|禾家|cashews|罐||42.5|56|70||
榛子巧克力 320g×8盒|糖果巧克力|小麦匠|hazelnut-chocolate|盒|箱8|198|240|25||
水果硬糖 500g|糖果巧克力|果然鲜|fruit-drops|袋||12.8|16.8|190||
原切薯片 104g×22罐|膨化食品|老灶|potato-chips|罐|箱22|173.8|220|61|热销|原味,番茄,烧烤
焦糖爆米花 118g×20桶|膨化食品|小麦匠|caramel-popcorn|桶|箱20|136|178|33|新品|
纯牛奶 250ml×24盒|常温奶|牧野|milk|盒|箱24|58 10:56.5 30:54.9|72|330|热销|
高钙奶 250ml×12盒|常温奶|牧野|high-calcium-milk|盒|箱12|43.2|54|118||
风味酸奶 200g×24盒|低温奶|牧野|yoghurt|盒|箱24|76.8|96|40||原味,蓝莓
再制干酪片 84片|奶酪黄油|牧野|cheese-slices|包||98|118|57||
淡味黄油 454g|奶酪黄油|牧野|butter|块|箱20|640|760|14||
冰川纯生啤酒 500ml×12听|啤酒|冰川|lager|听|箱12|39.6 20:38.4|54|320|热销|
精酿白啤 330ml×24瓶|啤酒|冰川|wheat-beer|瓶|箱24|168|216|46||
老灶大曲 52度 500ml×6瓶|白酒|老灶|baijiu|瓶|箱6|348|468|38||
干红葡萄酒 750ml×6瓶|葡萄酒|海湾|red-wine|瓶|箱6|288|408|22||
红烧牛肉面 108g×12桶|桶面|老灶|beef-noodles|桶|箱12|47.4 10:46.2|60|210|热销|
番茄鸡蛋面 105g×12桶|桶面|老灶|tomato-egg-noodles|桶|箱12|46.8|60|96|新品|
香菇炖鸡面 5连包×6|袋面|老灶|mushroom-chicken-noodles|包|箱6|75|96|84||
酸辣粉 130g×12桶|粉丝米线|老灶|hot-sour-noodles|桶|箱12|62.4|84|51||
洗衣液 3kg×4瓶|洗衣清洁|洁雅坊|laundry-liquid|瓶|箱4|119.6|159.6|47||薰衣草,百合
透明皂 2块装×24组|洗衣清洁|洁雅坊|soap-bars|组|箱24|132|168|36||
洗洁精 1.5kg×6瓶|洗衣清洁|洁雅坊|dish-soap|瓶|箱6|53.4|72|90||
去屑洗发露 750ml|洗发沐浴|洁雅坊|shampoo|瓶||32.9|45.9|76||
沐浴乳 1L|洗发沐浴|洁雅坊|shower-gel|瓶||26.8|39.9|0||
美白牙膏 120g×3支|口腔护理|洁雅坊|toothpaste|组||18.9|26.9|143||
软毛牙刷 4支装|口腔护理|洁雅坊|toothbrushes|组||9.9|15.8|206||
四层卷纸 200g×12卷|卷纸|云柔|toilet-rolls|提|箱6|132 10:129|174|99|热销|
原木抽纸 120抽×24包|抽纸|云柔|tissues|包|箱24|46.5 20:44.9|64|275|热销|
清洁湿巾 80片×12包|湿巾|云柔|wet-wipes|包|箱12|57.6|82|63||
婴幼儿配方奶粉 3段 800g|奶粉辅食|贝安|milk-powder|罐|箱6|1068|1288|18||
婴儿米粉 225g|奶粉辅食|贝安|baby-cereal|盒||29.9|38|54||
柔薄纸尿裤|纸尿裤|贝安|nappies|包||89 4:86|109|72||M码 76片,L码 64片,XL码 54片
糖水黄桃罐头 425g×12罐|水果罐头|果然鲜|peach-tin|罐|箱12|82.8|108|77||
橘子罐头 248g×24罐|水果罐头|果然鲜|mandarin-jar|罐|箱24|110.4|144|26||
午餐肉罐头 340g×24罐|肉类罐头|海湾|luncheon-meat|罐|箱24|312 5:306|396|41||
豆豉鲮鱼罐头 227g×24罐|肉类罐头|海湾|fish-tin|罐|箱24|348|432|30||
精品西瓜 8424|水果|果然鲜|watermelon|个||24|29.9|88||
砂糖橘 9斤装|水果|果然鲜|mandarins|箱||39.9|46|60||
门店雨伞 8骨|门店用品|洁雅坊|umbrella|把||0+80|39|120||
加厚购物袋 100只|门店用品|云柔|carrier-bags|包||9.9+30|29.9|200||大号,中号
紫砂茶壶礼盒|门店用品|山泉记|teapot|套||128-2000|168|36|礼盒|`;

/** Variants with a picture of their own, which ends so. */
const LOOKS: Record<string, string> = {
  茉莉: '-jasmine',
  桂花: '-osmanthus',
  柠檬: '-lemon',
  草莓: '-strawberry',
  芝麻: '-sesame',
  番茄: '-tomato',
  烧烤: '-barbecue',
  蓝莓: '-blueberry',
  百合: '-lily',
  'L码 64片': '-l',
  'XL码 54片': '-xl',
  中号: '-small',
};

/** Flour from 5 bags on, toothbrushes by the half dozen, 3 boxes of baby food for each store; shower gel is always got. */
const LIMITS: Record<number, Partial<Product>> = {
  1017: { BuyLowerLimit: 5 },
  1050: { MultipleBuy: 6 },
  1055: { BuyUpperLimit: 3 },
  1048: { ZeroStockBuy: 1 },
};

const OPEN_END = 2147483647;

function ladder(text: string, factor = 1): Step[] {
  const rows = text.split(' ').map((part) => {
    const [from, price] = part.includes(':') ? part.split(':') : [1, part];
    const [money = 0, points = 0] = String(price).split(/[+-]/).map(Number);
    return { from: Number(from), money, points };
  });
  return rows.map(({ from, money, points }, place) => ({
    MinQuantity: from,
    MaxQuantity: (rows[place + 1]?.from ?? OPEN_END + 1) - 1,
    Price: cents(money * factor),
    Integral: Math.round(points * factor),
  }));
}

/** How a price is paid, see `PRODUCTS`. */
function termsOf(prices: string, SalesIntegral: number) {
  const IsDeduction = prices.includes('-') ? 1 : 0;
  const SaleMode = prices.startsWith('0+') ? 1 : prices.includes('+') ? 2 : 0;
  return { SaleMode, IsDeduction, SalesIntegral, DeductRate: IsDeduction ? 0.01 : 0 };
}

function seedCategories(): Category[] {
  return CATEGORIES.split('\n').flatMap((line, at) => {
    const [head = '', children = ''] = line.split(': ');
    const [CateName = '', icon = ''] = head.split(' ');
    const TypeId = at + 1;
    const top = { Id: TypeId, ParentId: 0, TypeId, CateName, CateImg: `/images/${icon}.png` };
    const below = children.split(' ').map((name, i) => {
      const line = PRODUCTS.split('\n').find((row) => row.split('|')[1] === name) ?? '';
      const CateImg = `/images/${line.split('|')[3] || icon}.png`;
      return { Id: TypeId * 100 + i + 1, ParentId: top.Id, TypeId, CateName: name, CateImg };
    });
    return [top, ...below];
  });
}

const seedBrands = (): Brand[] =>
  BRANDS.split('|').map((text, at) => {
    const [Name = '', icon, Area = ''] = text.split(' ');
    return { Id: at + 1, Name, Logo: `/images/brand-${icon}.png`, Area };
  });

function seedProducts(categories: Category[], brands: Brand[]): Product[] {
  return PRODUCTS.split('\n').map((line, at): Product => {
    const [name = '', category, brand, icon, Unit = '', shown = '', prices = '', retail, stock, tags = '', kinds = ''] =
      line.split('|');
    const ProductId = 1001 + at;
    const [, AuxUnit = Unit, rate = '1'] = /^(\D+)(\d+)$/.exec(shown) ?? [];
    const AuxRate = Number(rate);
    const code = (tail: number) => `69${String(38000000000 + ProductId * 1000 + tail)}`.slice(0, 13);
    const unit = (Id: number, Name: string, Translated: number, first: boolean): Unit => ({
      Id,
      Name,
      Translated,
      BarCode: code(Translated),
      IsDefaultUnit: first ? 1 : 0,
      IsMinSaleUnit: Translated === 1 ? 1 : 0,
    });
    const AuxiliaryUnits = [unit(0, Unit, 1, AuxRate === 1)];
    if (AuxRate > 1) AuxiliaryUnits.push(unit(ProductId, AuxUnit, AuxRate, true));
    // Single pieces cost a little more than their share of a case.
    const UnitPrices: Record<string, Step[]> = {
      [rate]: ladder(prices),
      ...(AuxRate > 1 && { 1: ladder(prices.split(' ')[0] ?? '', 1.05 / AuxRate) }),
    };
    const [first] = UnitPrices[rate] ?? [];
    const SalesPrice = first?.Price ?? 0;
    const Price = cents(Number(retail) / AuxRate);
    const variants = kinds ? kinds.split(',') : ['无'];
    const cate = categories.find((one) => one.CateName === category);
    const maker = brands.find((one) => one.Name === brand);
    const picture = (variant = '') => `/images/${icon}${LOOKS[variant] ?? ''}.png`;
    return {
      ProductId,
      ProductName: name,
      ViceTitle: AuxRate > 1 ? `整${AuxUnit}装，一${AuxUnit}${AuxRate}${Unit}` : '',
      ProductCode: `BC${ProductId}`,
      BarCode: code(1),
      CategoryId: cate?.Id ?? 0,
      CategoryName: cate?.CateName ?? '',
      BrandId: maker?.Id ?? 0,
      BrandName: maker?.Name ?? '',
      DefaultPic: picture(),
      PackageSpec: AuxRate > 1 ? `${AuxRate}${Unit}/${AuxUnit}` : `1${Unit}`,
      Unit,
      AuxUnit,
      AuxRate,
      AuxiliaryUnits,
      Price,
      SalesPrice,
      ...termsOf(prices, first?.Integral ?? 0),
      BuyLowerLimit: 0,
      BuyUpperLimit: 0,
      MultipleBuy: 0,
      ZeroStockBuy: 0,
      ...LIMITS[ProductId],
      Shelved: 1,
      Status: 1,
      Sells: ((at * 7919 + 2276) % 2600) + 40,
      // In kilograms: a case weighs as much as three single things.
      Weight: cents(((0.25 + ((at * 37) % 40) / 10) * (AuxRate > 1 ? 3 : 1)) / AuxRate),
      DisplayTags: tags
        .split(',')
        .filter(Boolean)
        .map((TagName) => ({ TagName })),
      SpecName: /码|号/.test(kinds) ? '尺码' : '口味',
      AddTime: day(-300 + at * 4),
      Intro: `<p>${name}，${SITE.name}仓库直发，整箱更优惠。</p>`,
      Goods: variants.map((SpecValue, i) => ({
        GoodsId: ProductId * 10 + i + 1,
        ProductId,
        GoodsCode: `BC${ProductId}-${i + 1}`,
        BarCode: i ? code(i + 900) : code(1),
        SpecValue,
        DefaultPic: picture(SpecValue),
        Stock: Math.floor(Number(stock) / variants.length) * AuxRate,
        Depots: {},
        UnitPrices,
        Price,
        SalesPrice,
      })),
    };
  });
}

export function seedGoods(): GoodsState {
  const categories = seedCategories();
  const brands = seedBrands();
  return { categories, brands, products: seedProducts(categories, brands) };
}
