/*
 * Fills the main store with sample conversations of its owner and the main organization with two
 * facts. Times are counted back from the seeding moment.
 */
import { counted } from '@/core/formats/text';
import { dayMs } from '../core/days';
import type { Seeding } from '../core/feature';

/** A conversation of two thousand messages, a short one, and what the assistant has learned. */
export function seedAssistant({ data, people: { owner }, places, now, daysAgo }: Seeding): void {
  const { main, mainStore } = places;

  function addConversation(turns: number, endedDaysAgo: number) {
    const title = 'How much did I sell today?';
    const place = { user: owner.id, organization: main.id, store: mainStore.id };
    const { id: conversation } = data.aiConversations.insert({ ...place, title, updated_at: daysAgo(endedDaysAgo) });
    for (let turn = 1; turn <= turns; turn += 1) {
      // Turns lie four hours apart and end at the given age: with two turns ended 1 day ago, the
      // first is 28 hours old and the second 24. Question and answer share the moment, so only the
      // order of insertion puts the question first.
      const created_at = new Date(now - (endedDaysAgo + (turns - turn) / 6) * dayMs).toISOString();
      data.aiMessages.insert({ conversation, role: 'user', content: title, created_at });
      data.aiMessages.insert({
        conversation,
        role: 'assistant',
        content: `You sold **${counted(turn, 'time')}**.`,
        created_at,
      });
    }
  }
  addConversation(1000, 31);
  addConversation(2, 1);

  const addFact = (source: string, category: string, statement: string) =>
    data.aiMemoryFacts.insert({ organization: main.id, source, category, statement, active: true });
  addFact('system', 'definition', 'A week runs from Sunday to Saturday.');
  addFact('user', 'preference', 'Prefer conservative restock levels.');
}
