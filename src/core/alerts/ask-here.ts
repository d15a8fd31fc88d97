import { NavigationContext } from 'expo-router/react-navigation';
import { useContext } from 'react';
import { UnsentError } from '../requests/api-error';
import { pageInSight } from '../routes/go-to';
import { choose, type Question } from './confirm';
import { declined } from './report-failure';

export type Ask = (question: Question) => Promise<boolean>;

const ELSEWHERE =
  'This was not sent: it may have been done already, and there is something to ask first. Do it again on its own page.';

/**
 * For what comes up only after a look at how things stand by now. On another page a question would be taken for one about what
 * is there: it isn't asked then, nothing is sent, and the user reads so. A no may do something too: closing the question is no
 * answer, and ends it here.
 */
const askWhile =
  (isInSight: () => boolean): Ask =>
  async (question) => {
    if (!isInSight()) throw new UnsentError(undefined, ELSEWHERE);
    const answer = await choose(question);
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
