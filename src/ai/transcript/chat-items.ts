import dayjs from 'dayjs';
import { dayOf } from '@/core/formats/calendar-day';
import type { AIEvidenceItem, AIMessage } from '@/records/assistant';

/** A stored message, or a pending question or an error that only the page has. */
export interface ChatBubbleMessage {
  id: string;
  role: AIMessage['role'];
  /** A question as it was typed, or an answer in markdown. */
  content: string;
  created_at?: string | null;
  evidence?: AIEvidenceItem[];
}

export type ChatListItem =
  { kind: 'date'; id: string; label: string } | { kind: 'message'; id: string; message: ChatBubbleMessage };

export const toChatBubbleMessages = (messages: AIMessage[]): ChatBubbleMessage[] =>
  messages.map(({ id, role, content, created_at, metadata }) => ({
    id: String(id),
    role,
    content,
    created_at,
    evidence: Array.isArray(metadata?.evidence) ? metadata.evidence : undefined,
  }));

const timeOf = (createdAt?: string | null) => Date.parse(createdAt ?? '') || 0;

export function dateLabel(createdAt?: string | null, today = dayOf(new Date())): string {
  const date = dayjs(timeOf(createdAt));
  if (!date.valueOf()) return '';
  const day = dayOf(date.toDate());
  if (day === today) return 'Today';
  if (day === dayOf(dayjs(today).subtract(1, 'day').toDate())) return 'Yesterday';
  return date.format(day.slice(0, 4) === today.slice(0, 4) ? 'ddd, MMM D' : 'MMM D, YYYY');
}

export const timeLabel = (createdAt?: string | null): string =>
  timeOf(createdAt) ? dayjs(timeOf(createdAt)).format('h:mm A') : '';

/** Sorts the messages by time and puts a heading above each day. Messages without a time come first. */
export function buildListItems(messages: ChatBubbleMessage[], today?: string): ChatListItem[] {
  let lastDay = '';
  return messages
    .map((message) => ({ message, time: timeOf(message.created_at) }))
    .sort((a, b) => a.time - b.time || a.message.id.localeCompare(b.message.id))
    .flatMap(({ message, time }): ChatListItem[] => {
      const row = { kind: 'message', id: `msg-${message.id}`, message } as const;
      const day = time ? dayOf(new Date(time)) : lastDay;
      if (day === lastDay) return [row];
      lastDay = day;
      return [{ kind: 'date', id: `date-${day}`, label: dateLabel(message.created_at, today) }, row];
    });
}

/** Empty if there are no messages. */
export function newestId(messages: ChatBubbleMessage[]): string {
  let newest = { id: '', time: -1 };
  for (const { id, created_at } of messages) {
    const time = timeOf(created_at);
    if (time > newest.time || (time === newest.time && id > newest.id)) newest = { id, time };
  }
  return newest.id;
}
