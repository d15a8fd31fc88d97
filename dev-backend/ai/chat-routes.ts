import { z } from 'zod';
import { grants } from '../core/access';
import { filled, json } from '../core/body';
import { notFound, refusal } from '../core/refusal';
import { get, type MemberCall, post } from '../core/route';
import { scopeOf } from '../insights/scope';
import { answerTo } from './answer';
import { continued, conversationRecord, keep, latestFirst, messagePage, messagesOf } from './conversations';
import type { AIConversationRow } from './rows';

const list = '/organizations/:organizationId/ai/conversations/';
const oneConversation = `${list}:conversationId/` as const;
const chatting = { access: 'ai.chat' } as const;

/** Whoever no longer works in a store no longer reads what was said about it. */
const isOpen = ({ standing }: Pick<MemberCall, 'standing'>, { store }: AIConversationRow) =>
  store === null || standing.stores.includes(store);

function requireOpen(call: Pick<MemberCall, 'standing'> & { conversation: AIConversationRow }): void {
  if (!isOpen(call, call.conversation)) throw notFound('Conversation');
}

export const chatRoutes = [
  post(
    '/organizations/:organizationId/ai/chat/',
    {
      ...chatting,
      body: json({ question: filled, conversation_id: z.int().nullable(), store_id: z.int().nullable() }),
    },
    (call) => {
      const { question, conversation_id, store_id } = call.body;
      const scope = scopeOf(call, { store_id });
      if (!grants(call.standing, 'insights.view') || !Object.values(scope.sees).includes(true)) {
        const place = store_id === null ? 'the whole business' : 'this store';
        throw refusal(403, `Your role shows you no figures of ${place}, so the assistant can tell you none.`);
      }
      const owner = { user: call.user.id, organization: call.organization.id, store: store_id };
      const conversation = continued(call.data, owner, conversation_id);
      const said = conversation ? messagesOf(call.data, conversation) : [];
      return keep(call, owner, conversation, question, answerTo(call.data, scope, question, said.at(-1)?.about));
    },
  ),

  get(list, chatting, (call) => {
    const own = call.data.aiConversations.where('user', call.user.id);
    const here = own.filter((row) => row.organization === call.organization.id && isOpen(call, row));
    return latestFirst(here).map(conversationRecord);
  }),

  get(oneConversation, chatting, (call) => {
    requireOpen(call);
    return conversationRecord(call.conversation);
  }),

  get(`${oneConversation}messages/`, chatting, (call) => {
    requireOpen(call);
    return messagePage(call.data, call.conversation, call.url);
  }),
];
