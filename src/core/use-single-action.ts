import { NavigationContext } from 'expo-router/react-navigation';
import { useContext, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { takeLastMessageAway } from './alerts/alert-bridge';

interface SingleActionOptions {
  /** Also ignore presses after a success, until the user has left the screen and come back. */
  hold?: boolean;
}

/**
 * Runs `handler` at most once at a time: further presses do nothing from the first instant on until its end shows.
 * A handler that deals with its own failure says so by giving `false`, which ends the hold as an error does.
 */
export function useSingleAction<Args extends unknown[], Result>(
  handler: (...args: Args) => Result | Promise<Result>,
  { hold = false }: SingleActionOptions = {},
): [run: (...args: Args) => Promise<Result | undefined>, running: boolean] {
  // State would change only with the next draw, too late for a quick second tap.
  const state = useRef({ busy: false, unseen: false, held: false, visits: 0 });
  const [running, setRunning] = useState(false);
  const [ends, setEnds] = useState(0);
  const navigation = useContext(NavigationContext);

  useEffect(
    () =>
      navigation?.addListener('focus', () => {
        state.current.visits += 1;
        state.current.held = false;
      }),
    [navigation],
  );

  // A slow phone has taps waiting when an answer comes, and hands them over before it draws what came of it.
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when an end was drawn
  useLayoutEffect(() => {
    state.current.unseen = false;
  }, [ends]);

  function finish(held: boolean) {
    Object.assign(state.current, { busy: false, unseen: true, held });
    setRunning(false);
    setEnds((count) => count + 1);
  }

  async function run(...args: Args) {
    const { busy, unseen, held, visits } = state.current;
    if (busy || unseen || held) return undefined;
    takeLastMessageAway();
    state.current.busy = true;
    setRunning(true);
    let result: Result;
    try {
      result = await handler(...args);
    } catch (error) {
      finish(false);
      throw error;
    }
    finish(hold && result !== false && state.current.visits === visits);
    return result;
  }

  return [run, running];
}
