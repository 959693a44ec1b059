/** Opens pages one after the other, as the app's host can: for the journey through all of them and `npm run faults`. */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

export interface Listed {
  route: string;
  /** Who opens it. */
  as: 'store' | 'manager';
}

/** Every page, as the folders' routes name them. */
export function listPages(root: string): Listed[] {
  const folder = join(root, 'src/pages');
  return readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter((file) => /routes\.ts$/.test(file))
    .flatMap((file) =>
      [...readFileSync(join(folder, file), 'utf8').matchAll(/^ {2}(\w+): \{\s*load: /gm)].map(
        ([, route]): Listed => ({
          route,
          as: file.startsWith('supplier') ? 'manager' : 'store',
        }),
      ),
    );
}

/** A day as order numbers begin with it. */
export const before = (days: number) =>
  new Date(Date.now() - days * 86_400_000).toLocaleDateString('sv').replaceAll('-', '');
const today = before(0);

/** Records of the tenant, under the names by which pages ask for them. */
const params = {
  accountId: 1,
  buyerId: 101,
  buyerName: '林溪便利店',
  canBack: 1,
  clockInId: 1,
  fkFlag: 2,
  fkId: 8,
  giftId: 1,
  groupType: 1,
  id: 1,
  inventoryId: 1,
  messageId: 1,
  oddNumber: `${today}9060`,
  pageId: 1,
  productId: 1001,
  productinfo: btoa(
    '<Goods><GoodsId>10081</GoodsId><AuxRate>1</AuxRate><AuxUnit></AuxUnit><AuxQty>50</AuxQty></Goods>',
  ),
  queryMonth: `${today.slice(0, 4)}-${today.slice(4, 6)}`,
  recordToken: `${'7E55A1F0'.repeat(7)}00000001`,
  role: 'store',
  ruleId: 1,
  sellerId: 8,
  storeId: 101,
  storeName: '林溪便利店',
  userId: 101,
};

const post = (interactionId: number) => ({ interactionId });
const returned = { oddNumber: `TH${before(1)}1030` };

const own: Record<string, object> = {
  ApprovalDetail: { Model: 2, Name: '陈思远' },
  ClockInDetail: { clockInId: 3662 },
  CommentDetail: { commentId: 10010 },
  CommentPost: { orderNumber: `${before(24)}9048` },
  CouponDetail: { couponId: 1 },
  CreditBill: { billId: 4 },
  CreditDetail: { billId: 4, typeId: 0 },
  DistributionCashApply: { commissionMode: 0, cashAmount: 12248.57 },
  DistributionOrderDetail: { orderId: 9060 },
  InteractionDetail: post(5),
  InteractionVideo: post(3),
  MOrderDetail: { orderId: 700, flag: 1 },
  NoticeDetail: post(1),
  PackageSaleDetail: { packageList: [{ Id: 1 }] },
  PerfectProfile: { profileToken: 'profile.107' },
  PromotionDetail: { id: 14 },
  RetreatDetail: returned,
  SupplierAddOutbound: { inventoryId: 597 },
  SupplierAddStorage: { inventoryId: 598 },
  SupplierDasVisitDetail: { userId: 104, name: '小满生活馆', code: 'KH00104', tel: '13800002125' },
  SupplierDasWarnList: { type: 1, days: 7 },
  SupplierGiftModify: { giftId: 7 },
  SupplierOutboundDetail: { inventoryId: 599 },
  SupplierPurchaseApply: { inventoryId: 324 },
  SupplierPurchaseDetail: { inventoryId: 324 },
  SupplierRecycleApply: returned,
  SupplierRecycleDetail: returned,
  SupplierRetreatDetail: returned,
  SupplierStorageDetail: { inventoryId: 600 },
  SupplierVisitDetail: { signId: 457 },
  GroupOrderComfirm: {
    groupFlag: 1,
    productinfo: btoa(
      '<root><GroupId>101</GroupId><Goods><Good><GoodsId>10151</GoodsId><Quantity>2</Quantity></Good></Goods></root>',
    ),
  },
};

/** A page with parameters under which it has something to show. */
export const opening = (route: string): [string, object] => [route, { ...params, ...own[route] }];

type Watched = Window & {
  alerts?: Set<string>;
  hours: number;
  isInFront: (node: Element | null) => boolean;
  tessaly: { open: (name: string, given?: object) => void };
};

/** Runs before the page's own scripts: hears alerts, also those that have gone again, and lets the hours pass. */
export function watch(): void {
  const alerts = new Set<string>();
  /** Whether it can be seen, and nothing lies upon it. */
  const isInFront = (node: Element | null) => {
    if (!node?.checkVisibility({ opacityProperty: true, visibilityProperty: true })) return false;
    node.scrollIntoView({ block: 'center' });
    const { x, y, width, height } = node.getBoundingClientRect();
    const top = document.elementFromPoint(x + width / 2, y + height / 2);
    return width > 8 && height > 8 && !!top && (node.contains(top) || top.contains(node));
  };
  const watched = Object.assign(window, { alerts, hours: 0, isInFront });
  const hear = () => {
    for (const node of document.querySelectorAll('[role=alert]'))
      if (node.checkVisibility({ visibilityProperty: true })) alerts.add(node.textContent ?? '');
  };
  new MutationObserver(hear).observe(document, { childList: true, subtree: true });
  const now = Date.now;
  Date.now = () => now() + watched.hours * 3_600_000;
}

export interface Seen {
  /** Something on the page still waits after twelve seconds. */
  waits: boolean;
  /** What the page says, and what it said after a third of a second. */
  text: string;
  early: string;
  alerts: string[];
}

/** Opens a page from a quiet one and looks at it once nothing on it waits or moves any more. */
export async function visit([route, given]: [string, object]): Promise<Seen> {
  const watched = window as unknown as Watched;
  const pause = (ms = 50) => new Promise((resolve) => setTimeout(resolve, ms));
  const shown = (node: Element | null) => !!node?.checkVisibility({ opacityProperty: true, visibilityProperty: true });
  const waiting = () => [...document.querySelectorAll('[role=progressbar]:not([aria-valuenow])')].some(shown);
  const text = () => {
    // Pages beneath are left out whole.
    const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_ELEMENT | NodeFilter.SHOW_TEXT, (node) =>
      node instanceof Element && !shown(node) ? NodeFilter.FILTER_REJECT : NodeFilter.FILTER_ACCEPT,
    );
    const said: string[] = [];
    while (walker.nextNode()) if (walker.currentNode instanceof Text) said.push(walker.currentNode.data);
    // Rich text stands in frames.
    for (const frame of document.querySelectorAll('iframe[srcdoc]'))
      if (shown(frame))
        said.push(frame.getAttribute('srcdoc')?.replace(/<(style|script).*?<\/\1>|<[^>]*>/gs, '') ?? '');
    return said.join(' ').replace(/\s+/g, ' ').trim();
  };
  watched.tessaly.open('AboutUs');
  await pause();
  watched.alerts?.clear();
  // What was kept for an hour is asked for anew.
  watched.hours += 2;
  watched.tessaly.open(route, given);
  // The page before this one may still be on its way out.
  let [quiet, said, early] = [0, '', ''];
  for (let turn = 0; turn < 240 && quiet < 5; turn += 1) {
    await pause();
    const now = text();
    quiet = waiting() || now !== said ? 0 : quiet + 1;
    said = now;
    if (turn < 7) early = now;
  }
  return { waits: waiting(), text: said, early, alerts: [...(watched.alerts ?? [])] };
}

/** The figures on the page that have lost a part of themselves to an edge: what is left would be read as another number. */
export function cutFigures(): string[] {
  const isCut = (node: HTMLElement): boolean => {
    if (node instanceof HTMLInputElement) return !!node.value && node.scrollWidth > node.clientWidth + 1;
    const text = document.createRange();
    text.selectNodeContents(node);
    const { left, right } = text.getBoundingClientRect();
    for (let box: HTMLElement | null = node; box; box = box.parentElement) {
      const { overflowX } = getComputedStyle(box);
      if (/auto|scroll/.test(overflowX)) return false;
      const edge = box.getBoundingClientRect();
      if (overflowX !== 'visible' && (left < edge.left - 1 || right > edge.right + 1)) return true;
    }
    return left < -1 || right > innerWidth + 1;
  };
  return [...document.querySelectorAll<HTMLElement>('body *')]
    .filter((node) =>
      node.checkVisibility({ contentVisibilityAuto: true, opacityProperty: true, visibilityProperty: true }),
    )
    .filter((node) => getComputedStyle(node).fontVariantNumeric === 'tabular-nums' && isCut(node))
    .map((node) => (node as HTMLInputElement).value ?? node.textContent);
}

/** The names of the buttons that can be pressed; the given one is marked. Of a list they are the first. */
export function markButton(marked?: number): string[] {
  const { isInFront } = window as unknown as Watched;
  const buttons = [...document.querySelectorAll<HTMLButtonElement>('button, [role=link], [role=combobox]')]
    .filter((one) => !one.disabled && isInFront(one))
    .slice(0, 24);
  buttons.forEach((one, at) => {
    one.toggleAttribute('data-marked', at === marked);
  });
  return buttons.map((one) => (one.ariaLabel || one.textContent).replace(/\s+/g, ' ').trim());
}
