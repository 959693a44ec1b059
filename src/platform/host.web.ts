import type { OpenPage } from './host';

type Data = Record<string, unknown>;

interface Host extends Data {
  /** Called once the start has led to a first page: from then on the app can be steered. */
  ready?: (open: OpenPage) => void;
}

const given = (page: Window): Host => {
  try {
    return (page as Window & { tessaly?: Host }).tessaly ?? {};
  } catch {
    // A page of another origin frames the app; it has no say.
    return {};
  }
};

/** In a browser the page around the app is its native host; the address never sets these, it may come from anyone. */
export const startProperties = (): Host => ({
  ...given(window.parent),
  ...given(window),
});

export const hostReady = (open: OpenPage): void => startProperties().ready?.(open);
