import { requireStanding } from '../core/access';
import { dayMs } from '../core/days';
import type { Seeding } from '../core/feature';
import { scopeOf } from '../insights/scope';
import type { StoreRow } from '../stores/rows';
import { answerTo, type Reply } from './answer';
import { keep } from './conversations';
import { helpWith } from './help-answers';
import type { Turn } from './rows';

/** What a shopkeeper asks in the course of a day. */
const questions = [
  'Good morning! How much did I sell yesterday?',
  'And the day before yesterday?',
  'How much came in today?',
  'And what sold best?',
  'How much did customers pay by card today?',
  'Thank you, until tomorrow!',
];

/** What has been said so far, most of it in one long conversation that ended last month, and what was learned. */
export function seedAssistant({ data, people: { owner, affiliate }, places, now, daysAgo }: Seeding): void {
  const { main, mainStore } = places;

  /** What was asked on some days in a row, up to so many days ago. */
  function talk(store: StoreRow | null, ago: number, days: number, asked = questions): void {
    const store_id = store?.id ?? null;
    data.aiConversations.insert({
      user: owner.id,
      organization: main.id,
      store: store_id,
      title: asked[0] ?? '',
      updated_at: daysAgo(ago),
      past() {
        const standing = requireStanding(data, owner.id, main);
        const told: Reply['about'][] = [];
        return Array.from({ length: days }, (_, day) => now - (ago + days - 1 - day) * dayMs).flatMap((end) => {
          const scope = scopeOf({ organization: main, standing, now: new Date(end).toISOString() }, { store_id });
          return asked.map((question, index): Turn => {
            const reply = answerTo(data, scope, question, told);
            told.push(reply.about);
            return { question, ...reply, at: end - (asked.length - 1 - index) * 4 * 60_000 };
          });
        });
      },
    });
  }
  // Two thousand messages.
  talk(mainStore, 31, 168);
  talk(null, 4, 1, ['How much did I sell yesterday?', 'Compare my stores.']);
  talk(mainStore, 1, 1, ['How much did I sell today?', 'What sold best?']);

  const learn = (source: string, category: string, statement: string) =>
    data.aiMemoryFacts.insert({ organization: main.id, source, category, statement, active: true });
  learn('system', 'definition', 'A week runs from Sunday to Saturday.');
  learn('system', 'definition', 'What customers still owe counts as sold.');
  learn('user', 'preference', 'Prefer conservative restock levels.');

  const call = { data, user: affiliate, now: daysAgo(6) };
  const question = 'How do I share my link?';
  const asker = { user: affiliate.id, organization: null, store: null };
  keep(call, asker, null, question, { answer: helpWith(call, question), about: null });
}
