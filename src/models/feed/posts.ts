import type { Data } from '@/core/answer';
import { ApiConfig } from '@/core/config/apiConfig';
import { getImageUrl } from '@/core/utils/images';
import { ids, list, num, record, text } from '@/core/utils/read';
import { saleFigures } from '@/models/goods/priceText';
import { thresholdText, validity } from '@/models/marketing/coupons';
import { isMoneyOff, parseCouponRule, parsePromotRule, shownDiscount } from '@/models/marketing/promotionTexts';

export interface PostProduct {
  pic: string;
  name: string;
  price: number;
  /** What it costs in points. */
  grade: number;
  productId: number;
  sellerId: number;
}

function toPromotion(from: Data) {
  const rule = num(from.CuponsRule) === 0 ? parsePromotRule(from) : parseCouponRule(from);
  return {
    id: num(from.Id),
    fkId: num(from.FKId),
    fkFlag: num(from.FKFlag) || 2,
    type: rule.title,
    name: text(from.Name),
    description: rule.items,
    time: validity(from),
  };
}

export type PostPromotion = ReturnType<typeof toPromotion>;

function toCoupon(from: Data) {
  const mode = num(from.DiscountMode);
  return {
    id: num(from.Id),
    couponId: num(from.CouponId),
    fkFlag: num(from.FKFlag),
    fkId: num(from.FKId),
    name: text(from.Name),
    /** 0 money off, 1 discount rate. */
    showType: isMoneyOff(mode) ? 0 : 1,
    discountValue: shownDiscount(mode, from.DiscountValue),
    discountText: isMoneyOff(mode) ? '满减' : '满折',
    discountName: thresholdText(mode, num(from.MinimumValue)),
    discountTime: validity(from),
    termType: num(from.TermType),
    termDay: num(from.TermDay),
    everyDayNum: num(from.EveryDayNum),
    terminal: num(from.Terminal),
    restrictNum: num(from.RestrictNum),
    drawCount: num(from.DrawCount),
    quantity: num(from.Quantity),
    pullCount: num(from.PullCount),
  };
}

export type PostCoupon = ReturnType<typeof toCoupon>;

export function toInteractionModel(post: object) {
  const from = record(post);
  const picture = (path: unknown) => ApiConfig.imgDomain + text(path);
  const fkId = num(from.FKId);
  return {
    id: num(from.Id),
    pic: text(from.Face),
    name: text(from.Publisher),
    time: text(from.PublishTime),
    title: text(from.Title),
    content: text(from.Content),
    type: num(from.Type),
    fkId,
    fkFlag: num(from.FKFlag) || 2,
    managerId: num(from.ManagerId),
    headerSrc: text(from.HeaderSrc) && picture(from.HeaderSrc),
    images: ids(from.Image).map(picture),
    video: text(from.Video) && ApiConfig.videoDomain + text(from.Video),
    promote: list(from.Promotions).map(toPromotion),
    coupon: list(from.Coupons).map(toCoupon),
    goodsCont: list(from.Products).map((product) => {
      const terms = { saleMode: num(product.SaleMode), isDeduction: num(product.IsDeduction) };
      const { price, grade } = saleFigures(terms, num(product.SalesPrice), num(product.SalesIntegral));
      const [productId, name] = [num(product.ProductId), text(product.ProductName)];
      return { productId, name, price, grade, pic: picture(product.DefaultPic), sellerId: fkId };
    }),
    linkSrc: text(from.LinkSrc),
    linkName: text(from.LinkName),
    likeCount: num(from.LikeCount),
    commentCount: num(from.CommentCount),
    receiverCount: num(from.ReceiverCount),
    browseCount: num(from.BrowseCount),
    receiver: text(from.Receiver),
    isSupport: num(from.IsSupport) === 1,
    isAuthority: num(from.IsAuthority) === 1,
    isSign: num(from.IsSign) === 1,
    isOnTop: num(from.OnTop) === 1,
    isOfficial: num(from.Offcial) === 1,
    companyName: text(from.CompanyName),
  };
}

/** A post of the interaction feed. */
export type InteractionModel = ReturnType<typeof toInteractionModel>;

export function toBrandModel(brand: object) {
  const from = record(brand);
  return { id: num(from.Id), type: 1, name: text(from.Name), defaultPic: getImageUrl(text(from.Logo), 400, 400) };
}

export type BrandModel = ReturnType<typeof toBrandModel>;

export const toBrandModels = (brands: unknown): BrandModel[] => list(brands).map(toBrandModel);
