import type { Data } from '@/core/answer';

const given = (page: Window): Data => {
  try {
    return (page as Window & { tessaly?: Data }).tessaly ?? {};
  } catch {
    // A page of another origin frames the app; it has no say.
    return {};
  }
};

/** In a browser the page around the app is its native host; the address never sets these, it may come from anyone. */
export const startProperties = (): Data => ({
  app_domain: window.location.origin,
  ...given(window.parent),
  ...given(window),
});
