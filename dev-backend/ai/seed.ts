import { dayMs } from '../core/days';
import type { Seeding } from '../core/feature';
import type { Answer } from './conversations';

const perDay = 14;
const days = 72;

/** What has been said so far: one long conversation, which ended a month ago, and some short ones. */
export function seedConversations({ data, people, places, now }: Seeding): void {
  const { main, mainStore } = places;
  const talk = (store: number | null, title: string, exchanges: [at: number, question: string, answer: Answer][]) => {
    const { id } = data.aiConversations.insert({
      user: people.owner.id,
      organization: main.id,
      store,
      title,
      updated_at: new Date((exchanges.at(-1)?.[0] ?? now) + 1).toISOString(),
    });
    for (const [at, question, answer] of exchanges) {
      const message = { conversation: id, created_at: new Date(at).toISOString() };
      data.aiMessages.insert({ ...message, role: 'user', content: question });
      data.aiMessages.insert({ ...message, created_at: new Date(at + 1).toISOString(), role: 'assistant', ...answer });
    }
  };

  const end = now - 31 * dayMs;
  const moments = Array.from({ length: 1000 }, (_, index) => end - ((999 - index) * days * dayMs) / (days * perDay));
  talk(
    mainStore.id,
    'How much did I sell yesterday?',
    moments.map((at) => [at, 'How much did I sell yesterday?', { content: 'I can tell you about your sales.' }]),
  );
}
