import type { AIChatReply, AIConversation, AIMessage, AIMessagePage } from '@/records/assistant';
import type { Data } from '../core/data';
import { invalid } from '../core/refusal';
import type { Reply } from './answer';
import type { AIConversationRow, AIMessageRow, Turn } from './rows';

export function conversationRecord({ id, title, updated_at, store }: AIConversationRow): AIConversation {
  return { id, title, updated_at, store };
}

const messageRecord = ({ conversation: _, about: _about, ...message }: AIMessageRow): AIMessage => message;

export const latestFirst = (rows: readonly AIConversationRow[]) =>
  rows.toSorted((a, b) => b.updated_at.localeCompare(a.updated_at) || b.id - a.id);

/** Writes down a question and its answer. */
function note(data: Data, conversation: number, { question, answer, about, at }: Turn) {
  // Whoever sorts them by time finds the answer below its question.
  const [asked, answered] = [new Date(at).toISOString(), new Date(at + 1).toISOString()];
  const user_message = data.aiMessages.insert({ conversation, role: 'user', content: question, created_at: asked });
  const message = data.aiMessages.insert({ conversation, role: 'assistant', ...answer, about, created_at: answered });
  return { user_message: messageRecord(user_message), message: messageRecord(message) };
}

/** Everything that was said, oldest first. */
export function messagesOf(data: Data, conversation: AIConversationRow): readonly AIMessageRow[] {
  const { id, past } = conversation;
  conversation.past = undefined;
  for (const said of past?.() ?? []) note(data, id, said);
  return data.aiMessages.where('conversation', id);
}

/** The messages before the named one, or the last ones; each page has its oldest first. */
export function messagePage(data: Data, conversation: AIConversationRow, { searchParams }: URL): AIMessagePage {
  const asked = (name: string, fallback: number) => Number(searchParams.get(name)) || fallback;
  const limit = Math.min(Math.max(1, asked('limit', 30)), 100);
  const before = asked('before_id', Number.POSITIVE_INFINITY);
  const older = messagesOf(data, conversation).filter((message) => message.id < before);
  const results = older.slice(-limit).map(messageRecord);
  const has_more = older.length > results.length;
  return { results, has_more, next_before_id: has_more ? (results[0]?.id ?? null) : null };
}

/** What a question is about in a few words: a prepared one names it, of others the beginning has to do. */
function titleOf(question: string): string {
  const line = /^Title: (.+)$/m.exec(question)?.[1] ?? question.split('\n')[0] ?? '';
  return line.length > 60 ? `${line.slice(0, 59).trimEnd()}…` : line;
}

type Owner = Pick<AIConversationRow, 'user' | 'organization' | 'store'>;

/** The conversation that a question continues: one of the owner's own, about the same stores. */
export function continued(data: Data, owner: Owner, id: number | null): AIConversationRow | null {
  if (id === null) return null;
  const row = data.aiConversations.get(id);
  if (row?.user !== owner.user || row.organization !== owner.organization)
    throw invalid({ conversation_id: 'There is no such conversation.' });
  if (row.store !== owner.store) throw invalid({ conversation_id: 'This conversation is about other stores.' });
  messagesOf(data, row);
  return row;
}

/** Keeps a question and its answer, in a new conversation where none is continued. */
export function keep(
  { data, now }: { data: Data; now: string },
  owner: Owner,
  known: AIConversationRow | null,
  question: string,
  reply: Reply,
): AIChatReply {
  const conversation = known ?? data.aiConversations.insert({ ...owner, title: titleOf(question), updated_at: now });
  const messages = note(data, conversation.id, { question, ...reply, at: Date.parse(now) });
  conversation.updated_at = now;
  return { conversation_id: conversation.id, ...messages };
}
