import { listAround } from '@/platform/listAround';
import { fieldsIn } from './leave';

type Look = (message: string) => void;

const looks = new Set<Look>();

/** Until the returned function is called, a page or sheet hears of what the user is asked for. */
export function onAsked(look: Look): () => void {
  looks.add(look);
  return () => void looks.delete(look);
}

/** "请选择汇报对象！" asks for 汇报对象, and so does "选择汇报对象" where it is to be chosen. */
const VERB = /^(请先?)?(选择|输入|填写|添加|设置|录入|确定|完善|为)/;
const LEFT_ABOVE = 60;

export function tellAsked(message: string): void {
  if (message.startsWith('请')) for (const look of looks) look(message.replace(VERB, ''));
}

const textsIn = (element: Element): { name: string; element: Element }[] =>
  Array.from(element.childNodes as Iterable<Element>).flatMap((child) =>
    child.nodeType === 3 ? [{ name: child.nodeValue ?? '', element }] : textsIn(child),
  );

/** How much of a text's beginning is asked for: "汇报给" is meant by 汇报对象 too. Of equals a whole text counts more. */
function likeness(text: string, asked: string): number {
  let length = text.length;
  while (length && !asked.includes(text.slice(0, length))) length -= 1;
  return length === text.length ? length + 0.5 : length;
}

const topOf = (element: Element | null): number => element?.getBoundingClientRect().top ?? 0;

/** Scrolls to what is asked for, by its name, if it is out of sight: of several the upper one. */
export function showMeant(room: HTMLElement, asked: string): void {
  const meant = [...fieldsIn(room), ...textsIn(room)]
    .map(({ name, element }) => ({ element, like: likeness(name.trim().replace(VERB, ''), asked) }))
    .filter(({ element, like }) => like >= 2 && element?.getBoundingClientRect().height)
    .sort((one, other) => other.like - one.like || topOf(one.element) - topOf(other.element))
    .at(0)?.element;
  const list = meant && listAround(meant);
  if (!list) return;
  const { top, bottom } = meant.getBoundingClientRect();
  if (top < list.seen.top || bottom > list.seen.bottom) list.move(top - list.seen.top - LEFT_ABOVE);
}
