import { useNavigation } from 'expo-router';
import { usePreventRemove } from 'expo-router/react-navigation';
import { createContext, use, useEffect, useEffectEvent, useSyncExternalStore } from 'react';
import { createListeners } from '@/core/listeners';
import { SiteContext } from '@/core/workspace/site-context';
import { confirm } from '@/old/confirm';
import { holdPage } from '@/old/page-exit';

/** Gives true at once where there is nothing to ask. */
type Question = () => boolean | Promise<boolean>;

/** True around pages that are no longer open to their user: what was entered there could not be saved any more. */
export const LostAccessContext = createContext(false);

/** For what got no answer. */
export const MAY_BE_SAVED = 'No answer came, so this may have been saved all the same. Check that once you have left.';

export const askToDiscard = (message = 'What you entered here will be forgotten.') =>
  confirm({ title: 'Discard changes?', message, confirmLabel: 'Discard', destructive: true });

/** The same while it is on its way to the backend, which may refuse it. */
export const askToLeaveSaving = (
  saving?: Promise<unknown>,
  message = "It is still on its way. If it can't be saved, what you entered is gone.",
) =>
  confirm({
    title: 'Leave before it is saved?',
    message,
    confirmLabel: 'Leave',
    cancelLabel: 'Wait',
    destructive: true,
    until: saving,
  });

/** What each open page asks, with the business in which the user began there. */
const openQuestions = new Map<Question, number | null | undefined>();
const changes = createListeners();
/** Those to which the user has said yes. */
let settled: Question[] = [];

/**
 * Moves to another business, once every open page was asked what it asks before it is left, the latest first. A no is one
 * for all. What was begun in that business can be saved there again.
 */
export async function leaveAllFor(goal: number, move: () => Promise<boolean>): Promise<boolean> {
  const questions = [...openQuestions.keys()].filter((question) => openQuestions.get(question) !== goal).reverse();
  for (const ask of questions) if (!(await ask())) return false;
  const settle = (all: Question[]) => {
    settled = all;
    changes.tell();
  };
  settle(questions);
  const hasMoved = await move();
  // The pages are still open, and nobody may close them unasked.
  if (!hasMoved) settle([]);
  return hasMoved;
}

const isUnsaved = () => [...openQuestions.keys()].some((question) => !settled.includes(question));

/** Whether anything is open that would be lost without a question. */
export const useIsAnythingUnsaved = () => useSyncExternalStore(changes.subscribe, isUnsaved);

/** Asks before something unsaved is left, be it for another page or for another tab of this one. */
export function useLeaveQuestion(isUnsaved: boolean, ask: Question = askToDiscard): void {
  const isNeeded = !use(LostAccessContext) && isUnsaved;
  const navigation = useNavigation();

  usePreventRemove(isNeeded, ({ data }) => {
    // The pages of another business close unasked.
    const answer = data.action.type === 'RESET' || ask();
    // As it was: named as its source, this page would be looked for among the pages that a way to a tab closes.
    const leave = () => navigation.dispatch({ source: undefined, ...data.action });
    // Whoever leads on from here may count on having left.
    if (answer === true) leave();
    else void Promise.resolve(answer).then((isMeant) => isMeant && leave());
  });
  const site = use(SiteContext);
  const askNow = useEffectEvent(() => ask());
  const placeNow = useEffectEvent(() => site?.orgId);
  useEffect(() => {
    if (!isNeeded) return;
    const question = async () => askNow();
    const letGo = holdPage(question, navigation.isFocused);
    openQuestions.set(question, placeNow());
    changes.tell();
    return () => {
      openQuestions.delete(question);
      changes.tell();
      letGo();
    };
  }, [isNeeded, navigation]);
}
