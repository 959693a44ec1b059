import { Component, type ComponentType, type ReactNode, useEffect, useState } from 'react';
import { reportFailure } from '@/platform/errors';
import { isLeftBehind, restartApp } from '@/platform/updates';
import { Placeholder } from './lists/Placeholder';

interface GuardProps {
  /** Takes the place of what can't be drawn, and offers to try again. */
  standIn: (again: () => void) => ReactNode;
  children: ReactNode;
}

/** One thing that can't be drawn must not take the whole app with it. */
export class Guard extends Component<GuardProps> {
  override state = { isBroken: false };

  static getDerivedStateFromError() {
    return { isBroken: true };
  }

  override componentDidCatch(error: unknown): void {
    reportFailure(error);
  }

  override render() {
    const again = () => this.setState({ isBroken: false });
    return this.state.isBroken ? this.props.standIn(again) : this.props.children;
  }
}

export interface StandInProps<P> {
  /** What the part itself would be given. */
  given: P;
  /** Tries again; there once the part could not be had. */
  again?: () => void;
  /** A newer release has taken its place: it comes with that one alone, for which the app starts anew. */
  isOld?: boolean;
}

export const OLD_TEXT = '应用已更新，请重新加载';

function Waiting({ again, isOld }: StandInProps<unknown>) {
  return <Placeholder state={again ? 'failed' : 'loading'} text={isOld ? OLD_TEXT : ''} again={again} />;
}

/** A part of the app that is fetched when it is first shown, and kept; `load` fetches it ahead. */
export function onDemand<P extends object>(
  fetchPart: () => Promise<{ default: ComponentType<P> }>,
  StandIn: ComponentType<StandInProps<P>> = Waiting,
): { Part: ComponentType<P>; load: () => Promise<void> } {
  let Loaded: ComponentType<P> | null = null;
  const load = async () => {
    Loaded ??= (await fetchPart()).default;
  };

  function Part(props: P) {
    const [state, setState] = useState<'loading' | 'ready' | 'failed' | 'old'>(Loaded ? 'ready' : 'loading');
    useEffect(() => {
      let here = true;
      const tell = (next: 'ready' | 'failed' | 'old') => here && setState(next);
      if (state === 'loading')
        load().then(
          () => tell('ready'),
          () => tell('failed'),
        );
      if (state === 'failed')
        isLeftBehind()
          .then((isOld) => isOld && tell('old'))
          .catch(() => {});
      return () => {
        here = false;
      };
    }, [state]);

    if (!Loaded) {
      const again = { loading: undefined, ready: undefined, failed: () => setState('loading'), old: restartApp }[state];
      return <StandIn given={props} again={again && (() => void again())} isOld={state === 'old'} />;
    }
    return (
      <Guard standIn={(again) => <StandIn given={props} again={again} />}>
        <Loaded {...props} />
      </Guard>
    );
  }
  return { Part, load };
}
