const pool = new Set<string>();
const status = new Map<string, number>();

/** Named flags that drop a second start of the same action; nothing ever waits on them. */
export const locks = {
  lock: (name: string): void => void pool.add(name),
  unlock: (name: string): void => void pool.delete(name),
  get: (name: string): boolean => pool.has(name),
  getStatus: (name: string): number => status.get(name) ?? 0,
  /** Status 2 ends the entry. */
  setStatus: (name: string, value: number): void => {
    if (value === 2) status.delete(name);
    else status.set(name, value);
  },
};

/** First in, first out. */
export class Queue<T extends object> {
  private items: T[] = [];
  enqueue = (item: T): void => void this.items.push(item);
  dequeue = (): T | undefined => this.items.shift();
  first = (): T | Record<string, never> => this.items[0] ?? {};
  last = (): T | Record<string, never> => this.items[this.items.length - 1] ?? {};
  size = (): number => this.items.length;
}
