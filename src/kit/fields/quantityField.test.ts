import { expect, it, vi } from 'vitest';
import { flags } from '@/core/context/flags';
import { QuantityField, type QuantityOwner, type Way } from './quantityField';

/** An owner that takes over what it hears, unless it refuses, and draws anew. */
function owned(first: QuantityOwner, refuses = () => false) {
  flags.isLogin = true;
  const heard: string[] = [];
  let props: QuantityOwner;
  const field = new QuantityField(
    () => draw(props),
    () => {},
  );
  const draw = (next: QuantityOwner) => {
    props = next;
    field.follow(props);
    field.drawn();
  };
  const own = (rules: QuantityOwner): QuantityOwner => ({
    ...rules,
    onChange: ({ value, primaryId }) => {
      heard.push(`${primaryId}:${value}`);
      if (!refuses() && props.primaryId === primaryId) draw(own({ ...rules, value }));
    },
  });
  draw(own({ primaryId: 1, ...first }));
  return { field, heard, draw: (rules: QuantityOwner) => draw(own({ primaryId: 1, ...rules })) };
}

it('tells its owner what the rules make of the number, once', () => {
  const { field, heard, draw } = owned({ value: 2, min: 5 });
  expect([field.quantity, heard]).toEqual([5, ['1:5']]);
  draw({ value: 5, min: 5, max: 4 });
  draw({ value: 12, max: 20, translated: 12 });
  expect([field.quantity, heard]).toEqual([1, ['1:5', '1:4', '1:1']]);
});

it('shows the number of an owner that does not take another', () => {
  let refuses = true;
  const { field, heard, draw } = owned({ value: 10, max: 8 }, () => refuses);
  draw({ value: 10, max: 8 });
  expect([field.quantity, heard]).toEqual([10, ['1:8']]);
  draw({ value: 6 });
  field.press('add');
  expect([field.quantity, heard.at(-1)]).toEqual([6, '1:7']);
  refuses = false;
  field.press('add');
  expect(field.quantity).toBe(7);
});

it('leaves what lies in a cart alone until it is changed, and holds the limits then', () => {
  const { field, heard } = owned({ value: 20, max: 12, isHeld: true });
  field.focus();
  field.take();
  field.press('add');
  expect([field.quantity, heard]).toEqual([20, []]);
  field.press('sub');
  expect([field.quantity, heard]).toEqual([12, ['1:12']]);
});

it('hands over what is typed or still waits as soon as the field is left, also when the row shows other goods', () => {
  vi.useFakeTimers();
  const { field, heard, draw } = owned({ value: 1, isSetTimeout: true });
  field.press('add');
  field.press('add');
  expect(heard).toEqual([]);
  field.take();
  expect(heard).toEqual(['1:3']);
  field.focus();
  field.type('12');
  draw({ value: 4 });
  expect(field.typed).toBe('12');
  draw({ primaryId: 2, value: 7 });
  expect([heard, field.quantity, field.typed]).toEqual([['1:3', '1:12'], 7, null]);
  vi.runAllTimers();
  expect(heard).toHaveLength(2);
  vi.useRealTimers();
});

it('steps on from what has turned out to lie there meanwhile', () => {
  const { field, heard, draw } = owned({ value: 5, isSetTimeout: true });
  field.press('add');
  draw({ value: 7, isSetTimeout: true });
  field.take();
  expect([field.quantity, heard]).toEqual([8, ['1:8']]);
});

it('counts a step once, where the next one comes before its owner has drawn it', () => {
  flags.isLogin = true;
  const heard: number[] = [];
  const field = new QuantityField(
    () => {},
    () => {},
  );
  const draw = (value: number) =>
    field.follow({ value, isSetTimeout: true, onChange: (change) => heard.push(change.value) });
  draw(5);
  field.press('add');
  field.take();
  field.press('add');
  draw(6);
  field.take();
  expect(heard).toEqual([6, 7]);
});

it('does not count in another unit what was meant in the former one', () => {
  vi.useFakeTimers();
  const { field, heard, draw } = owned({ value: 19, isSetTimeout: true });
  field.press('add');
  draw({ value: 1, translated: 15, isSetTimeout: true });
  vi.runAllTimers();
  expect([field.quantity, heard]).toEqual([1, []]);
  vi.useRealTimers();
});

it('counts the press of a slow finger once, and goes on where the button is held', () => {
  vi.useFakeTimers();
  const { field } = owned({ value: 5 });
  const hold = (way: Way, ms: number) => {
    field.hold(way);
    vi.advanceTimersByTime(ms);
    field.release();
    vi.runAllTimers();
    return field.quantity;
  };
  expect([hold('add', 0), hold('add', 400), hold('sub', 400)]).toEqual([6, 7, 6]);
  expect(hold('add', 2000)).toBeGreaterThan(12);
  vi.useRealTimers();
});
