import { z } from 'zod';
import type { AIChatReply, AIMessagePage } from '@/records/assistant';
import { filled, json } from '../core/body';
import type { Data } from '../core/data';
import { invalid, notFound } from '../core/refusal';
import { type Call, get, post } from '../core/route';
import { scopeOf } from '../insights/scope';
import { type Answer, answerAffiliate, answerTo } from './answers';
import type { AIConversationRow, AIMessageRow } from './rows';

const [ofBusiness, ofAffiliates] = ['/organizations/:organizationId/ai', '/affiliate/ai'] as const;

const conversationRecord = ({ id, title, updated_at, store }: AIConversationRow) => ({ id, title, updated_at, store });
const messageRecord = ({ conversation: _, ...message }: AIMessageRow) => message;

type Owner = Pick<AIConversationRow, 'user' | 'organization'>;
const isOf = (row: AIConversationRow, { user, organization }: Owner) =>
  row.user === user && row.organization === organization;

/** The messages before `before_id`, or the latest ones, oldest first. */
function messagePage(data: Data, conversation: number, { searchParams }: URL): AIMessagePage {
  const limit = Number(searchParams.get('limit')) || 30;
  const before = Number(searchParams.get('before_id')) || Number.POSITIVE_INFINITY;
  const older = data.aiMessages.where('conversation', conversation).filter(({ id }) => id < before);
  const results = older.slice(-limit).map(messageRecord);
  const has_more = older.length > results.length;
  return { results, has_more, next_before_id: has_more ? (results[0]?.id ?? null) : null };
}

/** Conversations and their messages. */
function readingRoutes(place: typeof ofBusiness | typeof ofAffiliates, access: 'ai.chat' | 'user') {
  const list = `${place}/conversations/` as const;
  type Reader = Pick<Call<string, unknown, 'ai.chat' | 'user'>, 'user' | 'organization'>;
  const ownerOf = ({ user, organization }: Reader) => ({ user: user.id, organization: organization?.id ?? null });
  return [
    get(list, { access }, (call) =>
      call.data.aiConversations
        .filter((row) => isOf(row, ownerOf(call)))
        .sort((a, b) => b.updated_at.localeCompare(a.updated_at) || b.id - a.id)
        .map(conversationRecord),
    ),
    get(`${list}:conversationId/messages/`, { access }, (call) => {
      if (!isOf(call.conversation, ownerOf(call))) throw notFound('Conversation');
      return messagePage(call.data, call.conversation.id, call.url);
    }),
  ];
}

type Question = { question: string; conversation_id: number | null };
type Place = Owner & { store: number | null };

/** Stores a question and its answer, in a new conversation if `conversation_id` is null. */
function storeExchange(
  data: Data,
  now: string,
  place: Place,
  { question, conversation_id }: Question,
  answer: Answer,
): AIChatReply {
  const known = conversation_id === null ? undefined : data.aiConversations.get(conversation_id);
  if (conversation_id !== null && !(known && isOf(known, place)))
    throw invalid({ conversation_id: 'There is no such conversation.' });
  const { id } = known ?? data.aiConversations.insert({ ...place, title: question.slice(0, 60), updated_at: now });
  data.aiConversations.update(id, { updated_at: now });
  const note = (message: Omit<AIMessageRow, 'id' | 'conversation'>) =>
    messageRecord(data.aiMessages.insert({ conversation: id, created_at: now, ...message }));
  return {
    conversation_id: id,
    user_message: note({ role: 'user', content: question }),
    message: note({ role: 'assistant', ...answer }),
  };
}

const asked = { question: filled, conversation_id: z.int().nullable() };

export const chatRoutes = [
  ...readingRoutes(ofBusiness, 'ai.chat'),
  post(`${ofBusiness}/chat/`, { access: 'ai.chat', body: json({ ...asked, store_id: z.int().nullable() }) }, (call) => {
    const { data, now, user, organization, body } = call;
    const answer = answerTo(data, scopeOf(call, { store_id: body.store_id }), body.question);
    return storeExchange(
      data,
      now,
      { user: user.id, organization: organization.id, store: body.store_id },
      body,
      answer,
    );
  }),

  ...readingRoutes(ofAffiliates, 'user'),
  post(`${ofAffiliates}/chat/`, { access: 'user', body: json(asked) }, (call) => {
    const { data, now, user, body } = call;
    return storeExchange(
      data,
      now,
      { user: user.id, organization: null, store: null },
      body,
      answerAffiliate(call, body.question),
    );
  }),
];
