import { z } from 'zod';
import { filled, json } from '../core/body';
import { get, post } from '../core/route';
import { continued, conversationRecord, keep, latestFirst, messagePage } from './conversations';
import { helpWith } from './help-answers';

const list = '/affiliate/ai/conversations/';
const own = { access: 'user' } as const;

/** What affiliates ask about their referrals. */
export const helpRoutes = [
  post(
    '/affiliate/ai/chat/',
    { ...own, body: json({ question: filled, conversation_id: z.int().nullable() }) },
    (call) => {
      const { question, conversation_id } = call.body;
      const owner = { user: call.user.id, organization: null, store: null };
      const conversation = continued(call.data, owner, conversation_id);
      return keep(call, owner, conversation, question, { answer: helpWith(call, question), about: null });
    },
  ),

  get(list, own, ({ data, user }) =>
    latestFirst(data.aiConversations.where('user', user.id).filter((row) => row.organization === null)).map(
      conversationRecord,
    ),
  ),

  get(`${list}:helpConversationId/`, own, ({ helpConversation }) => conversationRecord(helpConversation)),

  get(`${list}:helpConversationId/messages/`, own, ({ data, helpConversation, url }) =>
    messagePage(data, helpConversation, url),
  ),
];
