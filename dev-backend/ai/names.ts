import { isLive, storesOf } from '../core/access';
import type { Data } from '../core/data';
import type { ReportScope } from '../insights/scope';
import type { ProductRow } from '../products/rows';
import type { StoreRow } from '../stores/rows';
import type { UserRow } from '../users/rows';

/** Words with one blank around each, so that names are found whatever stands between them. */
const wordsOf = (text: string) =>
  ` ${text
    .toLowerCase()
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim()} `;

/** A store that a question is about. "My main costs" are not those of a store called Main. */
export function storeIn(data: Data, { organization }: ReportScope, question: string): StoreRow | undefined {
  const text = wordsOf(question);
  return storesOf(data, organization.id).find(({ name }) => {
    const words = wordsOf(name);
    return new RegExp(`(in|at|of|for|from|did|does|has|and|about)${words}|${words}(store|shop|sell|sold|stock)`).test(
      text,
    );
  });
}

/** The product that a question names, the longest name first. Plurals begin like the name itself. */
export function productIn(data: Data, { stores }: ReportScope, question: string): ProductRow | undefined {
  const text = wordsOf(question);
  return stores
    .flatMap((store) => data.products.where('home', store))
    .filter(({ title, archived_at }) => {
      const words = wordsOf(title).trimEnd();
      return !archived_at && words.length > 4 && text.includes(words);
    })
    .sort((a, b) => b.title.length - a.title.length)[0];
}

/** Somebody of the staff, by their first name. */
export function sellerIn(data: Data, { organization }: ReportScope, question: string): UserRow | undefined {
  const text = wordsOf(question);
  return data.members
    .filter((member) => member.organization === organization.id && isLive(member))
    .flatMap(({ user }) => data.users.get(user) ?? [])
    .find(({ first_name }) => first_name && text.includes(wordsOf(first_name)));
}
