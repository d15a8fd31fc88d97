import { useEffect } from 'react';
import { Alert } from 'react-native';
import { aliasDate } from '@/core/formats/dates';
import { getSessionGeneration } from '@/core/requests/session';
import { findUntold } from '@/old/open-try';
import { tellUnread } from '@/old/tell-until-read';

/** What somebody sends from then on is told where they send it. */
let toldIn: number | undefined;

/** For whoever comes in: what they had sent before they left or the app ended, and nobody knows what came of it. */
async function tellUnanswered() {
  if (toldIn === getSessionGeneration()) return;
  toldIn = getSessionGeneration();
  void tellUnread();
  const { untold, markTold } = await findUntold();
  if (!untold.length) return;
  const lines = untold.map(({ about, sentAt }) => `${about} (${aliasDate(sentAt, true)})`).join('\n');
  const message = `${lines}\n\nThis was sent and may have been done. If you can’t tell whether yours is there, and no colleague has entered it, enter it again on this phone: you are asked before it counts twice.`;
  Alert.alert('No answer came', message, [{ text: 'OK', onPress: () => void markTold() }], { cancelable: false });
}

export function Unanswered() {
  useEffect(() => void tellUnanswered(), []);
  return null;
}
