import type { Data } from '@/core/answer';
import type { PageWidget } from '@/core/site/loaders';
import type { ItemModel } from '@/models/goods/itemModel';

/** One part of a decorated page with its data. */
export interface Widget extends PageWidget {
  CssName?: string;
  Style?: string;
  Title?: string;
  /** The title of videos and activities. */
  WidgetTitle?: string;
  Subtitle?: string;
  IsShowTitle?: number;
  IsShowMore?: number;
  MoreUrl?: string;
  More?: string;
  Color?: string;
  BGColor?: string;
  Height?: number | string;
  ExtParameter?: { ShowTarget?: unknown } | null;
  Datas?: Link[];
  /** The products behind `Datas`, where it lists some. */
  items?: ItemModel[];
}

/** A picture, text or film that may lead somewhere. */
export interface Link extends Data {
  Id?: number;
  Src?: string;
  Link?: string;
  Title?: string;
  /** The picture's size in pixels, where the server tells it. */
  Width?: number;
  Height?: number;
}

export type LinkTo = (link?: string) => void;

/** What every part of a page is given. */
export interface WidgetProps {
  widget: Widget;
  /** The room that it may fill. */
  width: number;
  onLinkTo: LinkTo;
}

/** The number behind a class such as "show-2"; 0 when there is none. */
export function classNumber(classes: string | undefined, prefix: string): number {
  const number = Number.parseInt((classes ?? '').replace(prefix, ''), 10);
  return number >= 1 ? number : 0;
}

/** The colour of a style such as "color: #666;"; a bare colour stays as it is. */
export const colourOf = (style = ''): string =>
  style.includes(':') ? style.split(':')[1].trim().split(';')[0] : style;

const hasText = (text?: string) => !!text && text !== 'undefined';

const UNKNOWN = ['FootBar', 'Live'];

/** What of the server's list is drawn on a phone. */
export const drawable = (widgets: readonly PageWidget[]): Widget[] =>
  widgets.filter(
    ({ WidgetName, WidgetHeight = 0 }) =>
      hasText(WidgetName) && !UNKNOWN.includes(WidgetName ?? '') && WidgetHeight > 0,
  );

/** The last part whose data are loaded together with those of `start`: some two screens of them. */
export function windowEnd(widgets: readonly Widget[], start: number, screen: number): number {
  let height = 0;
  const end = widgets.findIndex((widget, at) => {
    if (at >= start) height += widget.WidgetHeight ?? 0;
    return height > 2 * screen;
  });
  return end < 0 ? widgets.length - 1 : end;
}

const WITHOUT_DATA = ['Search', 'Title', 'Line'];
const WITH_CLASS = ['Picture', 'Title', 'PictureSet', 'Products', 'ProductsCart', 'Line', 'Navigation'];

/** How the server is asked for the data of parts. */
export const dataKeys = (widgets: readonly Widget[]): string[] =>
  widgets
    .filter(({ WidgetName = '' }) => !WITHOUT_DATA.includes(WidgetName))
    .map(({ Keyword, WidgetName }) => `${Keyword}|${WidgetName}`);

/** Whether a part has what it shows. */
export function isReady({ WidgetName = '', CssName, Datas }: Widget): boolean {
  if (WITH_CLASS.includes(WidgetName) && !hasText(CssName)) return false;
  return WITHOUT_DATA.includes(WidgetName) || !!Datas?.length;
}

/** Rich text is written for the mall's web site: its pictures are found there. */
const completed = (html: string, domain: string): string =>
  html.replace(/(\ssrc\s*=\s*)(["'])(.*?)\2/gi, (whole, name, quote, path) =>
    !path || /^([a-z]+:|\/\/)/i.test(path) ? whole : `${name}${quote}${domain}/${path.replace(/^\//, '')}${quote}`,
  );

/** A part with the data that have come for it. */
export function withData(
  widget: Widget,
  rows: Link[],
  { webDomain, toItems }: { webDomain: string; toItems: (rows: Link[]) => ItemModel[] },
): Widget {
  switch (widget.WidgetName) {
    case 'Content': {
      const [first, ...rest] = rows;
      return { ...widget, Datas: [{ ...first, Content: completed(String(first.Content ?? ''), webDomain) }, ...rest] };
    }
    case 'Products':
    case 'ProductsCart':
      return { ...widget, Datas: rows, items: toItems(rows) };
    case 'GroupBuy':
    case 'PreSale':
      return { ...widget, Datas: rows.filter(({ IsShow }) => Number(IsShow) === 1) };
    default:
      return { ...widget, Datas: rows };
  }
}
