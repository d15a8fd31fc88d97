import { z } from 'zod';
import type { SupportAttachment, SupportComment, SupportRequest } from '@/records/support';
import { membershipOf } from '../core/access';
import { email, filled, form, json, part } from '../core/body';
import type { Data } from '../core/data';
import type { Feature } from '../core/feature';
import { filterByQuery, page } from '../core/lists';
import { invalid } from '../core/refusal';
import { created, get, post } from '../core/route';
import { saveFile } from '../media/files';
import type { SupportCommentRow, SupportRequestRow } from './rows';
import { seedSupport } from './seed';

const own = { access: 'user' } as const;
const largestFile = 25 * 1024 * 1024;
const answerAfterMs = 10_000;

const filesOf = (data: Data, request: number): SupportAttachment[] => [...data.supportFiles.where('request', request)];

function commentRecord(data: Data, { request, user, ...comment }: SupportCommentRow): SupportComment {
  const author = data.users.get(user);
  return {
    ...comment,
    is_admin_reply: user === null,
    ...(author && { user: { first_name: author.first_name, email: author.email } }),
    attachments: filesOf(data, request).filter(({ comment_id }) => comment_id === comment.id),
  };
}

function requestRecord(data: Data, row: SupportRequestRow) {
  const comments = data.supportComments.where('request', row.id).map((comment) => commentRecord(data, comment));
  return {
    ...row,
    last_activity_at: comments.at(-1)?.created_at ?? row.created_at,
    has_unread_replies: row.is_unread,
    comments,
    attachments: filesOf(data, row.id),
  } satisfies SupportRequest;
}

const answerAt = (now: string) => new Date(Date.parse(now) + answerAfterMs).toISOString();

/** Adds the support team's automatic reply to each message that is old enough. */
function addTeamReplies(data: Data, user: number, now: string): void {
  for (const request of data.supportRequests.where('user', user)) {
    if (!request.answer_at || request.answer_at > now) continue;
    const isFirst = !data.supportComments.where('request', request.id).some((comment) => comment.user === null);
    const message = isFirst
      ? 'Thank you for writing to us. We are looking into it, and come back to you here.'
      : 'Thank you, that helps. We go on from there.';
    data.supportComments.insert({ request: request.id, message, user: null, created_at: request.answer_at });
    Object.assign(request, { answer_at: null, is_unread: true, status: 'in_progress' });
  }
}

export const support: Feature = {
  collections: { supportRequests: 'any', supportComments: 'any', supportFiles: 'any' },
  ids: { supportRequest: { of: 'supportRequests', user: ({ user }) => user } },
  seed: seedSupport,
  routes: [
    get('/support/requests/', own, ({ data, user, now, url }) => {
      addTeamReplies(data, user.id, now);
      const found = filterByQuery(url, data.supportRequests.where('user', user.id), {
        search: ({ subject, message, contact_email }) => [subject, message, contact_email],
      }).map((row) => requestRecord(data, row));
      const latestFirst = found.sort((a, b) => b.last_activity_at.localeCompare(a.last_activity_at) || b.id - a.id);
      return page(url, latestFirst, (request) => request);
    }),

    post(
      '/support/requests/',
      {
        ...own,
        body: json({
          contact_email: email.optional(),
          category: z.enum(['general', 'technical', 'billing', 'account', 'bug', 'feature']),
          priority: z.enum(['low', 'normal', 'high', 'urgent']),
          subject: z.string().trim().min(3, 'must have at least 3 characters'),
          message: z.string().trim().min(10, 'must have at least 10 characters'),
          organization_id: z.number().optional(),
          store_id: z.number().optional(),
        }),
      },
      ({ data, user, now, body }) => {
        const { organization_id, store_id } = body;
        if (organization_id && !membershipOf(data, user.id, organization_id)) {
          throw invalid({ organization_id: 'You do not work in this organization.' });
        }
        if (store_id && data.stores.get(store_id)?.organization !== organization_id) {
          throw invalid({ store_id: 'This store is not one of the organization.' });
        }
        const row = data.supportRequests.insert({
          ...body,
          user: user.id,
          status: 'new',
          created_at: now,
          answer_at: answerAt(now),
          is_unread: false,
        });
        return created(requestRecord(data, row));
      },
    ),

    get('/support/requests/:supportRequestId/', own, ({ data, user, now, supportRequest }) => {
      addTeamReplies(data, user.id, now);
      supportRequest.is_unread = false;
      return requestRecord(data, supportRequest);
    }),

    post(
      '/support/requests/:supportRequestId/comments/',
      { ...own, body: json({ message: filled }) },
      ({ data, user, now, supportRequest, body }) => {
        const values = { ...body, request: supportRequest.id, user: user.id, created_at: now };
        supportRequest.answer_at = answerAt(now);
        return created(commentRecord(data, data.supportComments.insert(values)));
      },
    ),

    post(
      '/support/requests/:supportRequestId/attachments/',
      { ...own, body: form({ file: part.file, comment_id: part.number.optional() }) },
      async ({ data, user, supportRequest, body: { file, comment_id } }) => {
        if (file.size > largestFile) throw invalid({ file: 'This file is larger than 25 MB.' });
        const comment = data.supportComments.get(comment_id);
        if (comment_id && (comment?.request !== supportRequest.id || comment.user !== user.id)) {
          throw invalid({ comment_id: 'This reply is not one of yours to this request.' });
        }
        data.supportFiles.insert({
          request: supportRequest.id,
          comment_id: comment_id ?? null,
          file: await saveFile(data, 'support', file),
          filename: file.name,
          mime_type: file.type || 'application/octet-stream',
          file_size: file.size,
        });
      },
    ),
  ],
};
