import { useQueryClient } from '@tanstack/react-query';
import { confirm } from '@/core/alerts/confirm';
import { useLocalAuth } from '@/core/session/auth-context';
import { untilTold } from '@/old/caller';
import { askToLeaveSaving } from '@/old/leave-question';
import { hasUnread } from '@/old/tell-until-read';
import { isBegun, untilSent } from '@/old/until-sent';

const QUESTION = {
  title: 'Sign Out',
  message: 'Are you sure you want to sign out?',
  confirmLabel: 'Sign Out',
  destructive: true,
};

const UNSAVED = 'It is still on its way. What has not arrived when you sign out is not saved, and nobody is told.';

const CHECKING = {
  title: 'Leave before this is checked?',
  message:
    'The app is still looking whether a colleague has entered the same as you. Once you have signed out, nobody is told.',
  confirmLabel: 'Leave',
  cancelLabel: 'Wait',
  destructive: true,
};

/**
 * Whoever signs out hears no more of what is still on its way, so they are asked about that too. Once it is done there is
 * nothing to ask, and they leave as they wanted; what has failed is theirs to read.
 */
export function useAskToSignOut() {
  const { logout } = useLocalAuth();
  const cache = useQueryClient();
  return async () => {
    if (!(await confirm(QUESTION))) return;
    const sending = untilSent(cache, isBegun);
    const isPending = Boolean(sending || untilTold());
    let isDone = false;
    const settle = async () => {
      const wasDone = (await sending) ?? true;
      await untilTold();
      // It may also have come while the question stood.
      isDone = wasDone && !(await hasUnread());
    };
    const until = settle();
    const ask = () => (sending ? askToLeaveSaving(until, UNSAVED) : confirm({ ...CHECKING, until }));
    const isMeant = isPending ? await ask() : await until;
    if (isMeant || isDone) await logout().catch(console.error);
  };
}
