import { useEffect, useImperativeHandle, useRef } from 'react';
import { whenLoaded } from '@/core/flow/whenLoaded';
import type { ChartFrameProps } from './ChartFrame';

type Chart = ReturnType<typeof import('./page').open>;

// The library travels while the page still asks for its figures.
import('./page').catch(() => {});

/** Draws straight into the page; the scripts are those that a phone's web view runs. */
export function ChartFrame({ ref, onReady, onMessage }: ChartFrameProps) {
  const box = useRef<HTMLDivElement>(null);
  const chart = useRef<Chart>(null);
  const calls = useRef({ onReady, onMessage });
  calls.current = { onReady, onMessage };
  useImperativeHandle(ref, () => ({ run: (script) => new Function('chart', script)(chart.current) }), []);
  useEffect(() => {
    const end = whenLoaded(
      () => import('./page'),
      ({ open }) => {
        if (!box.current) return;
        chart.current = open(box.current, (message) => calls.current.onMessage(message));
        calls.current.onReady();
      },
    );
    return () => {
      end();
      chart.current?.close();
    };
  }, []);
  return <div ref={box} style={{ width: '100%', height: '100%' }} />;
}
