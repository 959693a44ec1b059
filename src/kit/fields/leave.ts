import type { View } from 'react-native';
import { feedback } from '@/core/feedback';
import { answerPress } from '@/core/flow/afterPress';

/** A field in which something may stand that its owner has not heard of yet. */
interface OpenField {
  /** Hands over what stands in it. */
  take(): void;
  /** All that belongs to it: who presses there has not left it. */
  box(): View | null;
  /** What a message calls it. */
  name?: string;
}

const fields = new Set<OpenField>();
let isPressing = false;
let isCorrected = false;

/** Until the returned function is called, whatever is pressed elsewhere takes what has been typed here. */
export function watchField(field: OpenField): () => void {
  fields.add(field);
  return () => void fields.delete(field);
}

/** The fields with a name that stand in a page or sheet. */
export const fieldsIn = (room: HTMLElement) =>
  [...fields]
    .map(({ name = '', box }) => ({ name, element: box() as unknown as HTMLElement | null }))
    .filter(({ name, element }) => name && element && room.contains(element));

const holds = (field: OpenField, part: unknown): boolean =>
  Boolean(part && (field.box() as unknown as Node | null)?.contains(part as Node));

/** Says why something else counts than was typed. The press that has left the field goes no further. */
export function tellCorrected(why: string, seconds?: number): void {
  isCorrected = true;
  feedback.message(why, seconds);
}

/**
 * Takes what stands in every field except the one that holds `pressed`. Presses and closing pages do it by themselves;
 * a step that begins otherwise, as a scan or a timer, calls it before it reads a number.
 */
export function leaveFields(pressed?: unknown): void {
  const left = [...fields].filter((field) => !holds(field, pressed));
  isCorrected = false;
  for (const field of left) field.take();
  answerPress(isCorrected);
}

/** In a browser a press takes the focus before it is done. A field that gave way then would move what is pressed. */
export function pressing(now: boolean): void {
  isPressing = now;
}

/** The focus has gone from a part of the field to `next`. */
export function leaveField(field: OpenField, next?: unknown): void {
  if (!isPressing && !holds(field, next)) field.take();
}
