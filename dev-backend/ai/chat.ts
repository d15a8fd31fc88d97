/*
 * Serves the chat and its stored messages for a business and for referrals, with the same helpers
 * for both. The answer is worked out first and then given to storeAnswer, so a question whose
 * answer throws is not stored. What separates the two kinds is the organization: it is null in
 * rows about referrals, and conversationsOf compares it along with the user.
 */
import { z } from 'zod';
import type { AIChatReply, AIMessagePage } from '@/records/assistant';
import { filled, json } from '../core/body';
import type { Data } from '../core/data';
import { invalid } from '../core/refusal';
import { type Call, get, post } from '../core/route';
import { scopeOf } from '../insights/scope';
import { type Answer, answerAboutBusiness, answerAboutReferrals } from './answers';
import type { AIConversationRow, AIMessageRow } from './rows';

type Caller = Pick<Call<string, unknown, 'ai.chat' | 'user'>, 'data' | 'now' | 'user' | 'organization'>;

/** The user's conversations about this business, or about referrals where there is no business. */
const conversationsOf = ({ data, user, organization }: Caller) =>
  data.aiConversations.filter((row) => row.user === user.id && row.organization === (organization?.id ?? null));

/**
 * Times in ISO form sort correctly as text. Conversations of the same moment are ordered by id,
 * the newer one first.
 */
const conversationList = (call: Caller) =>
  conversationsOf(call).sort((a, b) => b.updated_at.localeCompare(a.updated_at) || b.id - a.id);

/** The messages before `before_id`, or the latest ones, oldest first. */
function messagePage(data: Data, conversation: AIConversationRow, { searchParams }: URL): AIMessagePage {
  // An absent limit, one that is not a number and 0 all become 30.
  const limit = Number(searchParams.get('limit')) || 30;
  const before = Number(searchParams.get('before_id')) || Number.POSITIVE_INFINITY;
  const older = data.aiMessages.where('conversation', conversation.id).filter(({ id }) => id < before);
  // Takes the end of the list, which holds the latest messages. With ids 1 to 45 and no
  // parameters, the page has 16 to 45 and next_before_id is 16; asking again with that gives 1 to
  // 15 and null.
  const results = older.slice(-limit);
  const has_more = older.length > results.length;
  return { results, has_more, next_before_id: has_more ? (results[0]?.id ?? null) : null };
}

const question = { question: filled, conversation_id: z.int().nullable() };
/**
 * store_id is optional because questions about referrals are sent without one.
 */
type Question = { question: string; conversation_id: number | null; store_id?: number | null };

/** Stores a question and its answer, in a new conversation if `conversation_id` is null. */
function storeAnswer(call: Caller & { body: Question }, answer: Answer): AIChatReply {
  const { data, now, user, organization, body } = call;
  // The store is null both for a question about all stores and for one about referrals; the
  // organization tells them apart.
  const place = { user: user.id, organization: organization?.id ?? null, store: body.store_id ?? null };
  const conversation =
    body.conversation_id === null
      ? data.aiConversations.insert({ ...place, title: body.question.slice(0, 60), updated_at: now })
      : conversationsOf(call).find(({ id }) => id === body.conversation_id);
  // An id of another user or business is not found by the search above and ends here, before a
  // message is written.
  if (!conversation) throw invalid({ conversation_id: 'There is no such conversation.' });
  // Moves a continued conversation to the top of the list. For a new one it repeats the time just
  // set.
  data.aiConversations.update(conversation.id, { updated_at: now });

  // Both messages get the same time, so their order rests on being inserted one after the other,
  // the question first.
  const store = (message: Pick<AIMessageRow, 'role' | 'content' | 'metadata'>) =>
    data.aiMessages.insert({ conversation: conversation.id, created_at: now, ...message });
  return {
    conversation_id: conversation.id,
    user_message: store({ role: 'user', content: body.question }),
    message: store({ role: 'assistant', ...answer }),
  };
}

const [business, referrals] = ['/organizations/:organizationId/ai', '/affiliate/ai'] as const;

export const chatRoutes = [
  get(`${business}/conversations/`, { access: 'ai.chat' }, conversationList),
  get(`${business}/conversations/:conversationId/messages/`, { access: 'ai.chat' }, ({ data, conversation, url }) =>
    messagePage(data, conversation, url),
  ),
  post(`${business}/chat/`, { access: 'ai.chat', body: json({ ...question, store_id: z.int().nullable() }) }, (call) =>
    storeAnswer(call, answerAboutBusiness(call.data, scopeOf(call, call.body), call.body.question)),
  ),

  get(`${referrals}/conversations/`, { access: 'user' }, conversationList),
  get(`${referrals}/conversations/:conversationId/messages/`, { access: 'user' }, ({ data, conversation, url }) =>
    messagePage(data, conversation, url),
  ),
  post(`${referrals}/chat/`, { access: 'user', body: json(question) }, (call) =>
    storeAnswer(call, answerAboutReferrals(call.data, call.user.id, call.body.question)),
  ),
];
