import { useNavigation } from 'expo-router';
import { usePreventRemove } from 'expo-router/react-navigation';
import { confirm } from '@/core/alerts/confirm';

const isBack = (type: string) => type === 'GO_BACK' || type === 'POP';

/** Asks before "back" closes a page with unsaved changes. */
export function useLeaveQuestion(isUnsaved: boolean): void {
  const navigation = useNavigation();
  usePreventRemove(isUnsaved, async ({ data: { action } }) => {
    const question = {
      title: 'Discard changes?',
      message: 'What you entered here will be forgotten.',
      confirmLabel: 'Discard',
      destructive: true,
    };
    // Without `source`, since the action may be for the navigators around this page.
    if (!isBack(action.type) || (await confirm(question))) navigation.dispatch({ source: undefined, ...action });
  });
}
