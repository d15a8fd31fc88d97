/*
 * Serves the assistant's chat and its past conversations, once for a business and once for
 * affiliates. A business question passes the check of rights, then the search for the conversation
 * it continues, then answerTo, which also gets what earlier answers were about; keep stores
 * question and answer last. A refusal on the way therefore leaves no trace of the new question.
 * Affiliates take the same path without stores or earlier subjects.
 */
import { z } from 'zod';
import { grants } from '../core/access';
import { filled, json } from '../core/body';
import { notFound, refusal } from '../core/refusal';
import { type Call, get, post } from '../core/route';
import { scopeOf } from '../insights/scope';
import { answerTo } from './answer';
import { continued, conversationRecord, keep, latestFirst, messagePage, messagesOf } from './conversations';
import { helpWith } from './help-answers';
import type { AIConversationRow } from './rows';

const [ofBusiness, ofAffiliates] = ['/organizations/:organizationId/ai', '/affiliate/ai'] as const;

/**
 * Affiliates have neither an organization nor a standing, which is why both are read with ?.
 * below.
 */
type Reader = Pick<Call<string, unknown, 'ai.chat' | 'user'>, 'user' | 'organization' | 'standing'>;

/** Whoever no longer works in a store no longer reads what was said about it. */
const isOpen = ({ user, organization, standing }: Reader, row: AIConversationRow) =>
  row.user === user.id &&
  row.organization === (organization?.id ?? null) &&
  (row.store === null || standing?.stores.includes(row.store) === true);

/**
 * Somebody else's conversation is reported as not found, just like an id that does not exist, so
 * the reply does not reveal which ids are taken.
 */
function conversationOf(call: Reader & { conversation: AIConversationRow }): AIConversationRow {
  if (!isOpen(call, call.conversation)) throw notFound('Conversation');
  return call.conversation;
}

/** What somebody has asked so far. */
function reading(place: typeof ofBusiness | typeof ofAffiliates, access: 'ai.chat' | 'user') {
  const list = `${place}/conversations/` as const;
  return [
    get(list, { access }, (call) =>
      latestFirst(call.data.aiConversations.filter((row) => isOpen(call, row))).map(conversationRecord),
    ),
    get(`${list}:conversationId/`, { access }, (call) => conversationRecord(conversationOf(call))),
    get(`${list}:conversationId/messages/`, { access }, (call) =>
      messagePage(call.data, conversationOf(call), call.url),
    ),
  ];
}

/**
 * The id may be null, which starts a conversation, but it may not be left out.
 */
const asked = { question: filled, conversation_id: z.int().nullable() };

export const chatRoutes = [
  ...reading(ofBusiness, 'ai.chat'),
  post(`${ofBusiness}/chat/`, { access: 'ai.chat', body: json({ ...asked, store_id: z.int().nullable() }) }, (call) => {
    const { question, conversation_id, store_id } = call.body;
    const scope = scopeOf(call, { store_id });
    // One visible kind of figure is enough to get past this. Whether the question is about that
    // kind is left to answerTo.
    if (!grants(call.standing, 'insights.view') || !Object.values(scope.sees).includes(true)) {
      const place = store_id === null ? 'the whole business' : 'this store';
      throw refusal(403, `Your role shows you no figures of ${place}, so the assistant can tell you none.`);
    }
    const owner = { user: call.user.id, organization: call.organization.id, store: store_id };
    // Throws if the conversation belongs to somebody else or is about other stores; null means
    // that a new one begins.
    const conversation = continued(call.data, owner, conversation_id);
    const said = conversation ? messagesOf(call.data, conversation) : [];
    // Questions are left out, because the subject is noted on the answers. The order stays oldest
    // first, so the latest subject is at the end.
    const told = said.filter(({ role }) => role === 'assistant').map(({ about }) => about);
    return keep(call, owner, conversation, question, answerTo(call.data, scope, question, told));
  }),

  /** What affiliates ask about their referrals. */
  ...reading(ofAffiliates, 'user'),
  post(`${ofAffiliates}/chat/`, { access: 'user', body: json(asked) }, (call) => {
    const { question, conversation_id } = call.body;
    const owner = { user: call.user.id, organization: null, store: null };
    const conversation = continued(call.data, owner, conversation_id);
    // No subject is noted and none is passed in, so each question of an affiliate is answered by
    // itself.
    return keep(call, owner, conversation, question, { answer: helpWith(call, question), about: null });
  }),
];
