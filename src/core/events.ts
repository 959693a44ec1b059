type Listener = (...args: unknown[]) => void;

const listeners = new Map<string, Set<Listener>>();

/** Subscribes to an app-wide event; the result ends the subscription. */
export function on<A extends unknown[]>(event: string, listener: (...args: A) => void): () => void {
  const set = listeners.get(event) ?? new Set();
  listeners.set(event, set);
  // Who emits an event and who hears it agree on its arguments.
  const entry = listener as unknown as Listener;
  set.add(entry);
  return () => set.delete(entry);
}

export function emit(event: string, ...args: unknown[]): void {
  for (const listener of [...(listeners.get(event) ?? [])]) listener(...args);
}

export type CommandParams = Record<string, unknown>;

/** Sends a command to every page that is alive. */
export function pushCommander(name: string, params?: CommandParams): void {
  if (name) emit('global_commander', name, params);
}

export function onCommander(handler: (name: string, params: CommandParams) => void): () => void {
  return on('global_commander', (name: string, params?: CommandParams) => handler(name, params ?? {}));
}
