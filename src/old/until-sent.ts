import type { Mutation, QueryClient } from '@tanstack/react-query';
import { withTimeLimit } from '@/core/with-time-limit';
import { UnsentError } from '@/old/errors';
import { getSessionGeneration } from '@/old/session';

const isWrite = ({ meta }: Mutation) => meta?.isWrite === true;
/** Also the save of a form that still looks at what others have changed. */
export const isBegun = (one: Mutation) => isWrite(one) || one.meta?.isForm === true;

/** Ends with the last write that is on its way, and tells whether all were done; nothing where none is. */
export function untilSent(cache: QueryClient, predicate = isWrite): Promise<boolean> | undefined {
  if (!cache.isMutating({ predicate })) return undefined;
  let isDone = true;
  return new Promise((resolve) => {
    const stop = cache.getMutationCache().subscribe(({ mutation }) => {
      const { status, data } = mutation && predicate(mutation) ? mutation.state : {};
      // What deals with its own failure says so by giving false.
      if (status === 'error' || data === false) isDone = false;
      if (cache.isMutating({ predicate })) return;
      stop();
      resolve(isDone);
    });
  });
}

/** Of the call that moves this user to another store or business, until the phone knows where they are. */
export const moveKey = () => `${getSessionGeneration()} move`;

const WAIT_MS = 10_000;

/** For what would change the meaning of what is on its way, or the other way round: that comes first, or this fails. */
export const afterSent = (sending?: Promise<unknown>) =>
  withTimeLimit(Promise.resolve(sending?.catch(() => undefined)), WAIT_MS).catch(() => {
    throw new UnsentError(undefined, 'Something else is still being sent. Try again once it is done.');
  });
