import { Component, type ComponentType, type ReactNode, useEffect, useState } from 'react';
import { reportFailure } from '@/platform/errors';
import { hasUpdate, restartApp } from '@/platform/updates';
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
}

function Waiting({ again }: StandInProps<unknown>) {
  return <Placeholder state={again ? 'failed' : 'loading'} again={again} />;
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
    const [state, setState] = useState<'loading' | 'ready' | 'failed'>(Loaded ? 'ready' : 'loading');
    useEffect(() => {
      if (state !== 'loading') return;
      let here = true;
      load().then(
        () => here && setState('ready'),
        () => here && setState('failed'),
      );
      return () => {
        here = false;
      };
    }, [state]);

    const again = () => {
      setState('loading');
      // What a newer release has taken off the server comes with that release alone.
      hasUpdate()
        .then((isOld) => (isOld && !Loaded ? restartApp() : undefined))
        .catch(() => {});
    };
    if (!Loaded) return <StandIn given={props} again={state === 'failed' ? again : undefined} />;
    return (
      <Guard standIn={(again) => <StandIn given={props} again={again} />}>
        <Loaded {...props} />
      </Guard>
    );
  }
  return { Part, load };
}
