/** What every page that is alive may hear, with what is told of it. Rooms above this one add their own. */
export interface Commands {
  app_config_completed: undefined;
  app_close_advert: undefined;
  app_network_changed: undefined;
  account_login_refresh: undefined;
  area_update_refresh: undefined;
  /** An open page has been asked for again; `key` is that of its route. */
  page_asked: { key: string };
  /** A tab is being shown. */
  navigate_refresh: { identity: string };
  change_fast_order: { tabIndex?: unknown };
  app_has_newmessage: { hasMessage: boolean };
  mention_has_newmessage: { mentionNew: boolean };
  office_has_newmessage: { dailyNew: boolean; approvalNew: boolean; officeNew: boolean };
  /** The cart holds another quantity of a goods; `isRead`: it has only been found to. */
  refresh_product_number: { type?: string; key?: string; quantity?: number; isRead?: boolean };
  refresh_cart_product: undefined;
  refresh_favorite_product: undefined;
  refresh_order_count: undefined;
  /** The page of an order or a return says how it stands now; the list beneath may have been read before. */
  document_read: { Id: number; OddNumber: string; Status: number; Payables?: number };
  order_placed: { buyerId: number; subjects: readonly unknown[] };
  /** After a payment, or one that could not be opened, its list is opened, where the order is to be seen. */
  show_paid: { route: string };
  supplier_account_update: undefined;
  global_clockin_add: undefined;
  global_clockout_add: undefined;
  global_clockinrule_update: undefined;
  /** The user has sent today's report. */
  global_report_add: { SubmitContent?: string; PlanContent?: string };
}

export type CommandName = keyof Commands;

/** A command's name and what it tells: whoever compares the name knows the rest. */
export type Command = {
  [N in CommandName]: undefined extends Commands[N] ? [name: N, told?: undefined] : [name: N, told: Commands[N]];
}[CommandName];

interface Events {
  global_commander: [Command];
  globalCartCount: [count: number];
  store_address_changed: [];
}

const listeners: { [E in keyof Events]: Set<(...told: Events[E]) => void> } = {
  global_commander: new Set(),
  globalCartCount: new Set(),
  store_address_changed: new Set(),
};

/** Subscribes to an app-wide event; the returned function ends the subscription. */
export function on<E extends keyof Events>(event: E, listener: (...told: Events[E]) => void): () => void {
  const set = listeners[event];
  set.add(listener);
  return () => set.delete(listener);
}

export function emit<E extends keyof Events>(event: E, ...told: Events[E]): void {
  for (const listener of [...listeners[event]]) listener(...told);
}

/** Sends a command to every page that is alive. */
export const pushCommander = (...command: Command): void => emit('global_commander', command);

export const onCommander = (handler: (command: Command) => void): (() => void) => on('global_commander', handler);
