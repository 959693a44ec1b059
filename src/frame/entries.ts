import type { Pages, Visit } from '@/core/navigation/pages';
import type { PageLoader } from './lazyPage';

/** One page of the stack. */
export interface PageEntry {
  load: PageLoader;
  /** How visits are reported; without it they are not. */
  visit?: Visit;
  /** False: the swipe back does not leave the page. */
  keepsSwipe?: false;
}

/** A folder's pages by route name, each loaded on its first visit. */
export type PageEntries = { [R in keyof Pages]?: PageEntry };
