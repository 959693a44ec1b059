type Listener = (...args: never[]) => void;

const listeners = new Map<string, Set<Listener>>();

/** Subscribes to an app-wide event; the result ends the subscription. */
export function on<A extends unknown[]>(event: string, listener: (...args: A) => void): () => void {
  const set = listeners.get(event) ?? new Set();
  listeners.set(event, set);
  set.add(listener as Listener);
  return () => set.delete(listener as Listener);
}

export function emit(event: string, ...args: unknown[]): void {
  for (const listener of [...(listeners.get(event) ?? [])]) (listener as (...a: unknown[]) => void)(...args);
}

export type CommandParams = Record<string, unknown>;

/** Sends a command to every page that is alive. */
export function pushCommander(name: string, params?: CommandParams): void {
  if (name) emit('global_commander', name, params);
}

export function onCommander(handler: (name: string, params: CommandParams) => void): () => void {
  return on('global_commander', (name: string, params?: CommandParams) => handler(name, params ?? {}));
}
