import { isExpectedAccessDenial, isOtherMessageShowing } from '@/core/alerts/alert-bridge';
import { markTold } from '@/core/alerts/report-failure';
import {
  type AlertFunctions,
  ApiError,
  notifyApiError,
  replyError,
  SESSION_EXPIRED,
  SOMETHING_WRONG,
} from './api-error';
import type { ApiReply } from './send-request';
import type { Outcome } from './transport';

type Rules = {
  dedupeKey: string;
  alerts?: AlertFunctions;
  /** Statuses that the caller expects and deals with itself. */
  quiet?: readonly number[] | 'all';
  alertAfterRenewal?: boolean;
};

/**
 * The reply of a call whose failures the user is told of at once; anything but a success fails. A page that can't be
 * renewed matters less than what came of one's own press: no such message takes the place of another.
 */
export function readOutcome(outcome: Outcome, rules: Rules): ApiReply {
  const { reply, session } = outcome;
  if (reply?.ok) return reply;

  const fallback = session === 'expired' ? SESSION_EXPIRED : SOMETHING_WRONG;
  const error = reply ? replyError(reply.status, reply.data, fallback) : outcome.error;
  if (!(error instanceof ApiError)) throw error;

  const { message, status } = error;
  const isQuiet = rules.quiet === 'all' || (status !== undefined && rules.quiet?.includes(status));
  const isTold = session === 'valid' || (session === 'renewed' && rules.alertAfterRenewal);
  const isUnseen = isExpectedAccessDenial(status, message) || isOtherMessageShowing(rules.dedupeKey);
  if (isTold && !isQuiet && !isUnseen) {
    notifyApiError({ message, status, isNetwork: !reply, dedupeKey: rules.dedupeKey, ...rules.alerts });
    markTold(error);
  }
  throw error;
}
