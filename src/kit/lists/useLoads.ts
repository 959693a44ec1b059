import { useEffect, useRef, useState } from 'react';
import { ListStatus } from '@/core/flow/pagedList';
import { type Loaders, listLoads, type Shown } from './loads';

/** The loading gestures of one list on the screen. */
export function useLoads(loaders: Loaders, refreshStatus: number | undefined, isEmpty: boolean) {
  const latest = useRef(loaders);
  latest.current = loaders;
  const [shown, setShown] = useState<Shown>({ status: ListStatus.none, reloading: false });
  const [loads] = useState(() => listLoads(() => latest.current, setShown));
  useEffect(() => loads.report(refreshStatus), [loads, refreshStatus]);

  // While a page loads rows of its own accord, an empty list must not look like one without rows.
  const status = isEmpty && refreshStatus === ListStatus.loading ? ListStatus.loading : shown.status;
  return { loads, status, reloading: shown.reloading, isBusy: status === ListStatus.loading || shown.reloading };
}
