const AGAIN = 2000;

/** Hands on what `load` fetches. On a bad network it asks again until it has come or the owner ends it. */
export function whenLoaded<T>(load: () => Promise<T>, done: (loaded: T) => void): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let ended = false;
  const ask = () =>
    void load().then(
      (loaded) => {
        if (!ended) done(loaded);
      },
      () => {
        if (!ended) timer = setTimeout(ask, AGAIN);
      },
    );
  ask();
  return () => {
    ended = true;
    clearTimeout(timer);
  };
}
