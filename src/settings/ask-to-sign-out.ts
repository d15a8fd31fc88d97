import { useQueryClient } from '@tanstack/react-query';
import { confirm } from '@/core/alerts/confirm';
import { useLocalAuth } from '@/core/session/auth-context';
import { isBegun, untilSent } from '@/core/until-sent';
import { askToLeaveSaving } from '@/pages/leave-question';

const QUESTION = {
  title: 'Sign Out',
  message: 'Are you sure you want to sign out?',
  confirmLabel: 'Sign Out',
  destructive: true,
};

const UNSAVED = 'It is still on its way. What has not arrived when you sign out is not saved, and nobody is told.';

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
    let isDone = !sending;
    const saving = sending?.then((wasDone) => {
      isDone = wasDone;
    });
    if (isDone || (await askToLeaveSaving(saving, UNSAVED)) || isDone) await logout().catch(console.error);
  };
}
