import type { Question } from '@/core/alerts/confirm';
import { isAppLocked } from '@/core/lock/app-locked';
import { choose, closeQuestion } from '@/old/confirm';
import { makeIdempotencyKey } from '@/old/idempotency-key';
import { LookAgainError } from '@/old/look-again';
import { declined } from '@/old/report-failure';
import { useInSight } from '@/old/use-in-sight';

export type Ask = (question: Question) => Promise<boolean>;

const elsewhere = ({ isFirst }: Question) =>
  `Something had to be asked first${isFirst ? '' : ': it may have been done already'}. Do it again, and wait for the question.`;

/**
 * For what comes up only after a look at how things stand by now. On another page a question would be taken for one about what
 * is there: it is put aside, nothing is sent, and the user reads so. A no may do something too: closing the question is no
 * answer, and ends it here.
 */
export const askWhile =
  (isInSight: () => boolean): Ask =>
  async (question) => {
    const key = makeIdempotencyKey();
    const watch = setInterval(() => isInSight() || closeQuestion(key), 100);
    const answer = isInSight() ? await choose(question, key) : null;
    clearInterval(watch);
    if (answer === null) {
      // What has put it aside is still on its way: only there it is said what this was about.
      for (let waits = 0; waits < 20 && isInSight(); waits += 1) await new Promise((go) => setTimeout(go, 100));
      throw new LookAgainError(undefined, elsewhere(question));
    }
    if (answer === undefined) throw declined();
    return answer;
  };

/** Asks as long as its user has this before them: the page of the component, or what is given. Behind the lock, all waits. */
export function useAsk(about?: string): Ask {
  const { isInSight } = useInSight(about);
  return askWhile(() => isAppLocked() || isInSight());
}
