import { Alert } from 'react-native';
import { useAlertOperations } from '@/core/alerts/alert-context';

/** Why an entry can't be sent. */
export interface Problem {
  title: string;
  message: string;
  /** Shown as a dialog, not as a passing message. */
  isBlocking?: boolean;
}

/** Returns a function that shows a problem, if there is one, and returns whether there is. */
export function useShowProblem() {
  const { showSnackbar } = useAlertOperations();
  return (problem?: Problem): boolean => {
    if (problem?.isBlocking) Alert.alert(problem.title, problem.message);
    else if (problem) showSnackbar({ ...problem, variant: 'error' });
    return problem !== undefined;
  };
}
