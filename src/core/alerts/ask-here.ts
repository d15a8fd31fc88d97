import { UnsentError } from '../requests/api-error';
import { pageInSight } from '../routes/go-to';
import { choose, type Question } from './confirm';
import { declined } from './report-failure';

export type Ask = (question: Question) => Promise<boolean>;

const ELSEWHERE =
  'This was not sent: it may have been done already, and there is something to ask first. Do it again on its own page.';

/**
 * Held when a button is pressed, for what comes up only after a look at how things stand by now. On another page a question
 * would be taken for one about what is there: it isn't asked then, nothing is sent, and the user reads so. A no may do
 * something too: closing the question is no answer, and ends it here.
 */
export function askHere(): Ask {
  const page = pageInSight();
  return async (question) => {
    if (page !== pageInSight()) throw new UnsentError(undefined, ELSEWHERE);
    const answer = await choose(question);
    if (answer === undefined) throw declined();
    return answer;
  };
}
