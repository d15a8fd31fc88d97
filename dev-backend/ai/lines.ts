const nouns = 'hour|weekday|day|week|month|product|category|size|colour|customer|seller|people|store|supplier|method';
const counted = 'customer|people|product|sale|spend|order|return|bill|budget';
const ranks = 'most|least|latest|earliest|compare|less|change|average|not';
const plain =
  'much is what which those have money together tell product people customer size colour everywhere with now';

export const isRank = (sense: string) => ranks.split('|').includes(sense);

/** It says how something is asked for, not what: "which", "the most", "how many customers". */
export const isWay = (sense: string) =>
  isRank(sense) || /^(#.*|by|many|who|when|each|worth|store)$/.test(sense) || (sense !== 'have' && isPlain(sense));
const isPlain = (sense: string) => plain.split(' ').includes(sense);

/** What a question says beside names and days, and by what it wants a figure to be listed. */
export interface Frame {
  senses: string[];
  by?: string;
}

/** "Which day", "the best customer" and "how many sales" are one word each. */
export function frameOf(said: readonly string[]): Frame | null {
  const by = new Set<string>();
  const text = said
    .join(' ')
    .replace(/\b(many )?pieces\b/, 'many product')
    .replace(new RegExp(`\\bmany (?:(open|pending|new) )?(${counted})\\b`), '#$2 $1')
    .replace(/\btitle /g, '')
    .replace(/\b(most|least) (sale|return)\b/, '$1 #$2')
    .replace(
      new RegExp(`\\b(which|each|most|least|latest|earliest|who|compare) (?:big |sell )?(busy )?(${nouns})\\b`, 'g'),
      (_, way, busy, noun) => {
        by.add(noun);
        return `${way} by ${busy ?? ''}`;
      },
    );
  const isOfRecords = /\b(big|which (\w+ )*(spend|order|sale|bill))\b/.test(text);
  const others = text.includes('seller') ? 'seller' : isOfRecords ? 'of' : undefined;
  const senses = text.split(' ').filter((sense) => sense && !/^(seller|big|title)$/.test(sense));
  return by.size > 1 ? null : { senses: [...new Set(senses)], by: [...by][0] ?? others };
}

/** Whether a question says all that a line asks for, and nothing beside what the line allows. */
export function fits(line: string, said: readonly string[]): boolean {
  const groups = line.replace('*', `by|who|when|each|${ranks}?`).split(' ');
  const wordsOf = (group: string) => group.replace(/[?!]/, '').split('|');
  const allowed = groups.flatMap(wordsOf);
  return (
    said.every((sense) => sense.startsWith('@') || isPlain(sense) || allowed.includes(sense)) &&
    groups.every(
      (group) => group.endsWith('?') || wordsOf(group).some((one) => said.includes(one)) !== group.startsWith('!'),
    )
  );
}
