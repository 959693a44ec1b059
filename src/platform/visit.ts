/** What another app would show when ours hands something over. */
export interface Visit {
  app: string;
  text: string;
  /** The button that does what was asked for. */
  yes: string;
}

/** A build for a live server has no stand-ins: it says what it can't do, and nothing was done. */
export const refusal = ({ app }: Pick<Visit, 'app'>): string | undefined =>
  process.env.EXPO_PUBLIC_API ? `当前版本不支持${app}` : undefined;
