import { useNavigation } from 'expo-router';
import { usePreventRemove } from 'expo-router/react-navigation';
import { confirm } from '@/core/alerts/confirm';

const isBack = (type: string) => type === 'GO_BACK' || type === 'POP';

/** Asks before a page with typed values is left by "back". */
export function useLeaveQuestion(isUnsaved: boolean): void {
  const navigation = useNavigation();
  usePreventRemove(isUnsaved, async ({ data: { action } }) => {
    const question = {
      title: 'Discard changes?',
      message: 'What you entered here will be forgotten.',
      confirmLabel: 'Discard',
      destructive: true,
    };
    // With this page as its source, an action for the pages around it would find nothing to act on.
    if (!isBack(action.type) || (await confirm(question))) navigation.dispatch({ source: undefined, ...action });
  });
}
