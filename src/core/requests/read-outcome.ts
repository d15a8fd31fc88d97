import { isExpectedAccessDenial } from '@/core/alerts/alert-bridge';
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

/** The reply of a call whose failures the user is told of at once; anything but a success fails. */
export function readOutcome(outcome: Outcome, rules: Rules): ApiReply {
  const { reply, session } = outcome;
  if (reply?.ok) return reply;

  const fallback = session === 'expired' ? SESSION_EXPIRED : SOMETHING_WRONG;
  const error = reply ? replyError(reply.status, reply.data, fallback) : outcome.error;
  if (!(error instanceof ApiError)) throw error;

  const { message, status } = error;
  const isQuiet = rules.quiet === 'all' || (status !== undefined && rules.quiet?.includes(status));
  const isTold = session === 'valid' || (session === 'renewed' && rules.alertAfterRenewal);
  if (isTold && !isQuiet && !isExpectedAccessDenial(status, message)) {
    notifyApiError({ message, status, isNetwork: !reply, dedupeKey: rules.dedupeKey, ...rules.alerts });
    markTold(error);
  }
  throw error;
}
