import { type Loaded, toBlock } from '@/components/figures/Block';
import type { Done } from '@/core/answer';
import { Toast } from '@/kit/overlays/Toast';

const HOLDS = 180_000;

/** Figures under their tabs. They hold for three minutes, so that turning back and forth asks the server once. */
export function timedAnswers<K, T>(ask: (key: K, done: Done<T>) => void, changed: () => void) {
  const answers = new Map<K, Loaded<T> & { until: number }>();
  const asked = new Set<K>();
  return {
    of: (key: K): Loaded<T> => answers.get(key) ?? {},
    /** Asks unless what stands there still holds. A late answer is kept under its own tab. */
    load(key: K): void {
      const known = answers.get(key);
      if (asked.has(key) || (known && known.until > Date.now())) return;
      if (known?.fault) answers.delete(key);
      asked.add(key);
      const taken = toBlock<T>((block) => {
        asked.delete(key);
        if (block.fault && answers.has(key)) Toast.outdated(block.fault);
        else answers.set(key, { ...block, until: block.fault ? 0 : Date.now() + HOLDS });
        changed();
      });
      ask(key, taken);
      changed();
    },
    /** Others may have gone on: all is asked for again, and stands there until then. */
    expire(): void {
      for (const known of answers.values()) known.until = 0;
    },
    /** Another day has begun: nothing holds any longer. */
    clear: () => answers.clear(),
  };
}
