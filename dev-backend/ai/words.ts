/** "Not yet", "never got", "nobody has": whoever says so asks for the opposite of what follows. */
const no =
  '(?:not|never|no|nobody|no one|nothing|without|yet to|(?:did|do|does|is|are|was|were|have|has|had)nt)' +
  '(?: (?:we|i|yet|ever|been|be|being|get|got|fully|dey|has|have|did|is|was|were|even))*';
const soon = '(?:running|runs?|nearly|almost|soon|about to|going to|will|go)';

/**
 * What the words of a question mean; the longest phrase that fits is meant. "Not", "only" and "without" stand in none
 * by themselves: whoever passes over them answers another question.
 */
const phrases = {
  much: 'how much|total|amount|sum|in all|altogether|overall|all|everything|whole|entire|money|naira|figures?',
  together: 'together',
  is: 'how much (?:is|be|are)|na how much',
  price: '(?:selling )?prices?',
  many: 'how many|number|count',
  'many sale': 'how often|how many times',
  which: 'which(?: (?:one|ones))?',
  what: 'what|wat|wetin|any|anything|list',
  who: 'who|whom|anybody|anyone',
  people: 'people|persons?|everybody|everyone',
  he: 'he|she|him|her|his|they|them|their',
  when: 'when',
  tell: 'summary|summarise|summarize|explain|trends?|activity|reports?',

  /** Asks for one sale: "the most sales" are many. */
  'single most': '(?:biggest|largest|highest)(?= (?:single )?(?:sale|transaction)(?: |$))',
  'single least': '(?:smallest|lowest)(?= (?:single )?(?:sale|transaction)(?: |$))',
  most: 'most|best|top(?: \\d+)?|highest|biggest|largest|popular|fastest|pass',
  least: 'least|worst|lowest|smallest|slowest|fewest|weakest|bad pass',
  latest: '(?:when )?last(?: time)?|latest|most recent',
  earliest: '(?:when )?first(?: time)?|oldest|longest|earliest',
  average: 'average|avg',
  each: 'each|every|per|by(?= (?:day|week|month|product|category|customer|staff|store|shop|size|colour|color))',
  compare: 'than|vs|versus|against|between|compared?(?: to| with)?|better|more|higher|difference|don pass|beat',
  'less compare': 'less|fewer|worse|lower',
  'change compare': 'drop|dropped|fall|fell|rise|rose|grow|grew|increased?|decreased?|changed?',

  goods: 'goods|products?|items?|things?|units?|pieces?|pcs|pairs?|market|stuff',
  /**
   * Nothing is told of these: what happens elsewhere, figures for one piece, what the business itself owes, and where
   * there are the most people, who may have spent little.
   */
  elsewhere: '(?:at|in|from|to) (?:the )?market',
  apiece: '(?:per|each|a) (?:unit|piece|item|pair)',
  owing: '(?:i|we)(?: \\w+)? (?:owe|owing)',
  crowd: '(?:most|more|fewer|fewest|less) (?:people|persons|customers|clients|buyers)',
  category: 'category|categories',
  customer: 'customers?|clients?|buyers?',
  staff: 'staff|sellers?|employees?|cashiers?|workers?',
  store: 'stores?|shops?|branch|branches',
  everywhere: '(?:two|both|all)(?: of)?(?: my| our| the)? (?:stores?|shops?|branches)',
  day: 'days?',
  'each day': 'daily',
  week: 'weeks?',
  month: 'months?',
  size: 'sizes?',
  colour: 'colours?|colors?',
  method: '(?:payment )?methods?',

  sell: 'sells?|selling|sold|turnover|revenue|takings',
  'not sell': `(?:(?:make|made|have|had|has) )?${no} (?:sell|sold|selling|sales?|move|moved|moving)(?: anything)?|(?:sell|sold) nothing`,
  /** Of one of the staff, that is a wage. */
  income: 'earn|earned|income',
  earn: 'make|made|(?:bring|brings|bringing|brought)(?: come| in)?|(?:came|come) in|took in',
  enter: 'enter|entered',
  went: 'went|gone on',
  /** Asks for a price, unless it is about some days. */
  charge: '(?:i|we) dey sell|do (?:i|we) sell',
  'most sell': 'best ?(?:sellers?|selling)',
  sale: 'sales?|transactions?|times',
  buy: 'buys?|buying|bought',
  'not buy': `(?:(?:make|made|have|had|has) )?${no} (?:buy|bought|buying|purchases?)(?: anything)?|(?:buy|bought) nothing`,
  pay: '(?:get |got )?pays?|paid|payed|paying|payments?',
  collect: 'collect|collected|receive|received|take|took',
  profit: 'profits?|profitable|gains?',
  'gross profit': 'gross (?:profits?|gains?)',
  loss: 'loss|lose',
  lost: 'lost',
  net: '(?:after|less|minus) (?:all )?(?:my |our |the )?(?:expenses|costs)|net',

  owe: `owe|owes|owed|owing|debts?|debtors?|unpaid|outstanding|on credit|${no} (?:pay|paid)(?: finish)?`,
  pending: `pending|unfinished|waiting|to approve|approval|${no} (?:finished|completed?|approved|approval)`,
  return: 'returns?|returned|(?:bring|brought) back',
  damage: 'damaged?|broken|spoilt|spoiled',

  left: 'left|remain|remains|remaining|available|stocks?|inventory|dey store',
  place: '(?:inside|in|for|on) (?:the |my |our )?(?:store|shop|shelf|shelves)',
  have: 'have|had',
  get: 'get|got',
  worth: 'worth|value',
  reserved: `reserved|${no} (?:pick|picked|carry|carried|collected)(?: up)?`,
  low: `(?:${soon} )?low|${soon} (?:out|finish|finished|run out)(?: soon)?|(?:finish|run out) soon|remain small`,
  out: `finish|finished|sold out|out of stock|ran out|${no} (?:in (?:the )?(?:stock|store|shop)|available|left)`,
  expired: 'expired|don expire',
  expiring: `(?:${soon} )*(?:expires?|expiring)(?: soon)?`,
  restock: 'restock|reorder|(?:should|must|to) (?:i |we )?(?:restock|order|buy)',

  spend: 'spend|spent|spending|expenses?|costs?|chop',
  'spend ours': '(?:i|we)(?: don| have)? (?:pay|paid|spend|spent)',
  bill: 'bills?|due',
  next: 'next|go|will|soon|coming up|upcoming',
  budget: 'budgets?',

  order: 'ordered|orders?|send|sent|delivery|deliveries|(?:i|we)(?: don| dey| have)? (?:buy|bought)',
  supplier: 'suppliers?|wholesalers?|vendors?',
  coming: 'dey road|on the (?:way|road)|dispatched|coming',
  missing: `missing|still to (?:come|deliver)|${no} (?:arrived|delivered)`,
  unanswered: `${no} accepted`,
  issue: 'issues?|problems?|(?:i |we )?should (?:i |we )?review',

  new: 'new',
  'new customer': 'first time (?:customers?|buyers?)',
  work: 'came|come|(?:at |to )?work|working',
  late: '(?:came |come )?(?:in )?late',
  attention:
    '(?:needs? )?(?:my |our )?attention|urgent|going on|(?:should|must) (?:i|we) do|how is (?:my |our |the )?business',
  how: 'how (?:far|market)|how (?:is|was|are|were|did|do|does)(?: (?:we|i))?(?: do(?:ing)?)?',
  /** They change no answer. */
  filler:
    'at all|a|an|the|my|our|i|we|us|me|it|is|are|was|were|be|been|am|do|does|did|done|doing|don|dey|na|o|sef|wey|abeg|so|far|of|in|on|at' +
    '|for|from|to|by|with|and|or|then|here|there|still|already|yet|now|please|pls|plz|ok|okay|about|has|as|that|single|ever' +
    '|(?:what|wat|how) about|(?:can|could) you|(?:tell|show|give)(?: me)?|let me (?:know|see)|i (?:want|wan|need) (?:to )?know' +
    '|good (?:morning|afternoon|evening)|hi|hello|right now|all (?:types|kinds|sizes|colours|colors)|during|within|whats',
};

const patterns = Object.entries(phrases).map(([senses, source]) => ({
  senses: senses.split(' '),
  pattern: new RegExp(`^(?:${source})(?= |$)`),
}));

/** The same names are read with every question. */
function keeping<Result>(read: (text: string) => Result): (text: string) => Result {
  const known = new Map<string, Result>();
  return (text) => {
    const result = known.get(text) ?? read(text);
    known.set(text, result);
    return result;
  };
}

/** "Títí’s shoes 👟" are two words; neither marks nor capitals make a difference. */
export const wordsOf = keeping((text): readonly string[] => {
  const plain = text.normalize('NFD').replace(/[\p{M}'‘’]/gu, '');
  return plain.toLowerCase().match(/[\p{L}\p{N}]+/gu) ?? [];
});

export const singular = keeping((word) =>
  word
    .replace(/ies$/, 'y')
    .replace(/(ss|sh|ch|x)es$/, '$1')
    .replace(/([^s])s$/, '$1'),
);

/** One of them may be the plural of the other. */
export const isSame = (word: string, known: string) => word === known || singular(word) === singular(known);

/** The longest phrase with which some words begin. */
export function phraseAt(words: readonly string[]): { senses: string[]; length: number } | null {
  const text = words.join(' ');
  const found = patterns.map(({ senses, pattern }) => ({
    senses,
    length: pattern.exec(text)?.[0].split(' ').length ?? 0,
  }));
  const longest = found.sort((a, b) => b.length - a.length)[0];
  return longest?.length ? longest : null;
}

/** Every word that stands in a phrase. */
export const phraseWords = [
  ...new Set(
    Object.values(phrases)
      .join('|')
      .match(/[a-z]{2,}/g),
  ),
];

const comparisons = [phrases.compare.replace('between|', ''), phrases['less compare'], phrases['change compare']];
const comparing = new RegExp(`\\b(?:${comparisons.join('|')})\\b`);

export const isComparison = (words: readonly string[]) => comparing.test(words.join(' '));
