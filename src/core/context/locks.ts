const pool = new Set<string>();
const status = new Map<string, number>();

/** Named flags that drop a second start of the same action; nothing ever waits on them. */
export const locks = {
  lock: (name: string): void => void pool.add(name),
  unlock: (name: string): void => void pool.delete(name),
  get: (name: string): boolean => pool.has(name),

  // Offered to pages still to come: no page of this app gives its lock a status. 2 ends the entry.
  getStatus: (name: string): number => status.get(name) ?? 0,
  setStatus: (name: string, value: number): void => void (value === 2 ? status.delete(name) : status.set(name, value)),
};
