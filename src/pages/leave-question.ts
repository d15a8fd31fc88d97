import { useNavigation } from 'expo-router';
import { usePreventRemove } from 'expo-router/react-navigation';
import { createContext, type RefObject, use, useEffect } from 'react';

type Question = () => Promise<boolean>;

/** What the open tab of a page asks before another takes its place. */
export const TabQuestionContext = createContext<RefObject<Question | null> | null>(null);

/** Asks before something unsaved is left, be it for another page or for another tab of this one. */
export function useLeaveQuestion(isNeeded: boolean, ask: Question): void {
  const navigation = useNavigation();
  const questionRef = use(TabQuestionContext);

  usePreventRemove(isNeeded, async ({ data }) => {
    if (await ask()) navigation.dispatch(data.action);
  });
  useEffect(() => {
    if (!questionRef || !isNeeded) return;
    questionRef.current = ask;
    return () => {
      questionRef.current = null;
    };
  });
}
