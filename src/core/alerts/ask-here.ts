import { NavigationContext } from 'expo-router/react-navigation';
import { useContext } from 'react';
import { LookAgainError } from '../look-again';
import { pageInSight } from '../routes/go-to';
import { choose, type Question } from './confirm';
import { declined } from './report-failure';

export type Ask = (question: Question) => Promise<boolean>;

const ELSEWHERE =
  'Before this is sent there is something to ask: it may have been done already. Do it again on its own page.';

/**
 * For what comes up only after a look at how things stand by now. On another page a question would be taken for one about what
 * is there: it is put aside, nothing is sent, and the user reads so. A no may do something too: closing the question is no
 * answer, and ends it here.
 */
const askWhile =
  (isInSight: () => boolean): Ask =>
  async (question) => {
    const answer = isInSight() ? await choose(question) : null;
    if (answer === null) {
      // What has put it aside is still on its way: only there it is said what this was about.
      for (let waits = 0; waits < 20 && isInSight(); waits += 1) await new Promise((go) => setTimeout(go, 100));
      throw new LookAgainError(undefined, ELSEWHERE);
    }
    if (answer === undefined) throw declined();
    return answer;
  };

/** Asks on the page of this component. */
export function useAsk(): Ask {
  const navigation = useContext(NavigationContext);
  return askWhile(() => navigation?.isFocused() !== false);
}

/** The same without one: to be held at once when a button is pressed. */
export function askHere(): Ask {
  const page = pageInSight();
  return askWhile(() => page === pageInSight());
}
