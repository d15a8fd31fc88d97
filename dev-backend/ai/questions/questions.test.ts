/** @jest-environment node */
import type { AIChatReply } from '@/records/assistant';
import { createBackend } from '../../backend';
import { signedIn } from '../../testing';
import { readBooks } from './books';
import { askedAt, naira, questions } from './questions';

const backend = createBackend({ clock: () => Date.parse(askedAt) });
const books = readBooks(backend);
const owner = signedIn(backend, 'owner', 11);

async function ask(question: string, conversation_id: number | null = null) {
  const body = { question, store_id: 101, conversation_id };
  const reply: AIChatReply = (await owner.call('POST', '/organizations/11/ai/chat/', body)).body;
  return { id: reply.conversation_id, text: reply.message?.content ?? '' };
}

/** An answer without the right figures is wrong, unless it says what was not understood. */
function judge(text: string, figures: string[] | null): 'answered' | 'declined' | 'wrong' {
  const isTold = (figure: string) =>
    new RegExp(`(?<![\\d.,])${figure.replaceAll('.', '\\.')}(?!\\d|[.,]\\d)`).test(text);
  if (figures?.every(isTold)) return 'answered';
  return /^(I can’t answer that|Whom do you mean)/.test(text) ? 'declined' : 'wrong';
}

test('no question gets a figure that the books deny, and each that they can answer gets its own', async () => {
  const results: { question: string; result: ReturnType<typeof judge> }[] = [];
  let last: number | null = null;
  for (const { ask: question, figures, follows } of questions) {
    const { id, text } = await ask(question, follows ? last : null);
    results.push({ question, result: judge(text, figures(books)) });
    last = id;
  }
  expect(results.filter(({ result }) => result === 'wrong')).toEqual([]);
  expect(results.filter(({ result }) => result === 'answered').length).toBeGreaterThanOrEqual(127);
});

test('whatever narrows a question is counted, also when the next one goes on with it', async () => {
  const days = { 'last week': { from: '2026-12-06', to: '2026-12-12' }, 'since october': { from: '2026-10-01' } };
  const places = { '': {}, 'in annex': { store: 'Annex' }, 'in both shops': { store: 'both' } } as const;
  const goods = { '': {}, shoes: { category: 'Shoes' }, 'linen blouse': { product: 'Linen blouse' } };
  const people = {
    'did we sell': {},
    'did ngozi sell': { seller: 'Ngozi' },
    'did zoe abubakar buy': { customer: 'Zoë Abubakar' },
  };
  const wrong: string[] = [];
  for (const [when, span] of Object.entries(days))
    for (const [where, place] of Object.entries(places))
      for (const [what, kind] of Object.entries(goods))
        for (const [who, person] of Object.entries(people)) {
          const first = `how much ${what} ${who} ${where} ${when}`;
          const { id, text } = await ask(first);
          const then = await ask('and in november?', id);
          const asked = { ...place, ...kind, ...person };
          const november = { from: '2026-11-01', to: '2026-11-30' };
          if (judge(text, naira(books.sold({ ...asked, ...span }).money)) !== 'answered') wrong.push(first);
          if (judge(then.text, naira(books.sold({ ...asked, ...november }).money)) !== 'answered')
            wrong.push(`${first}, and in november?`);
        }
  expect(wrong).toEqual([]);
});
