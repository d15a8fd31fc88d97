import { Alert } from 'react-native';
import { useAlertOperations } from '@/core/alerts/alert-context';

/** Why something cannot be sent as it was entered. */
export interface Problem {
  title: string;
  message: string;
  /** Has to be read and closed. */
  isBlocking?: boolean;
}

/** Tells the user of a problem, and its caller whether there was none. */
export function useProblemCheck() {
  const { showSnackbar } = useAlertOperations();
  return (problem?: Problem): boolean => {
    if (problem?.isBlocking) Alert.alert(problem.title, problem.message);
    else if (problem) showSnackbar({ ...problem, variant: 'error' });
    return !problem;
  };
}
