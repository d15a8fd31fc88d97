/** "Not yet", "never got", "nobody has": whoever says so asks for the opposite of what follows. */
const no =
  '(?:not|never|no|nobody|no one|nothing|without|yet to|(?:did|do|does|is|are|was|were|have|has|had)nt)' +
  '(?: (?:we|i|yet|ever|been|be|being|get|got|fully|dey|don|has|have|did|is|was|were|even))*';
/** "Paid up", "paid what he owes". */
const debt =
  '(?: (?:up|off|back|fully|finish|complete(?:ly)?|in full|everything|all|paying|(?:the |his |her |their )?(?:rest|debts?|balance|money|payments?)|(?:any|some|part|all) of (?:it|that)|what (?:he|she|they) (?:owe[sd]?|bought)))';
const soon = '(?:running|runs?|nearly|almost|soon|about to|going to|will|go)';
const ever = '(?:(?:already|just|really|actually|ever|still|usually|normally|always|have|dey|don|did) )?';
const kinds = 'orders?|products?|items?|things|sizes?|colou?rs?|category|categories|days?|weeks?|months?';

/**
 * What the words of a question mean; the longest phrase that fits is meant. "Not", "only" and "without" stand in none
 * by themselves: whoever passes over them answers another question.
 */
const phrases = {
  return: 'returns?|returned|refund(?:s|ed)?|(?:bring|brought|bringing|came|come|sent|took|take)(?=.* back\\b)|back',
  much: 'numbers|(?:come|came|amount|add(?:ed)? up) to(?! (?:buy|us|me))|how much|amount|sum|figures?|everything|all',
  'much money': '(?:how much )?(?:money|naira)|(?:by|in) (?:revenue|value|money|naira|amount)(?: terms)?',
  'many sale buy': 'how many purchases|how often|how many times',
  many: 'how many|number|count|(?:by|in) (?:units|quantity|number)',
  those:
    'which ones?|which (?:one )?of (?:them|these|those|the two(?! (?:shops|stores|branches)))|which(?= (?:is|was|sells?|sold|did|made|makes|brought|had)(?: |$))',
  which: `which|list(?: all)?|(?:what|wat|wetin)(?= (?:(?:are|is) (?:the|my|our) )?(?:(?:\\d+|three|five|ten) )?(?:${kinds})(?: |$))`,
  what: 'what|wat|wetin|anything|something|whats',
  'which customer': 'to whom?|to who$|whom|who(?= .*\\bto$| (?:did|do|does|have|has) .*\\b(?:sell|sold) to )',
  who: 'by whom?|(?:those|people|customers|the ones) (?:that|who|wey)|who|whos|anybody|anyone|whose|somebody|someone',
  when: '(?:since )?whens?',
  tell: 'summary|summari[sz]e|explain|trends?|activity|reports?|details?|breakdown|overview',
  together:
    '(?:put |add |join )?(?:them |both )?(?:all )?together|combined|in all|altogether|overall|(?:in |the )?totals?',

  /** What was spoken of before. */
  first: '(?:the )?first (?:one|of them|of those)',
  both: '(?:the )?(?:two|both)(?: of them)?(?! (?:stores|shops|branches|of (?:my|our|the)))|they both',
  /** It says nothing after a name or "the biggest". */
  one: 'ones?(?! (?:day|week|month|year))',
  they: '(?:out )?of (?:them|those|these)(?: all)?|they(?! (?:\\w+ )*together\\b)|them|their|those|these',
  it: 'am$|(?:out )?of (?:that|it|this)(?= (?:is|was|has|did)(?: |$)|$)|out of (?:that|it|this)|(?:it|its|this|ones?(?= (?:is|are|was|were|ha[sd]|have|did|do|sold|sells?|selling|bought|made|makes?|brought|came|owes?|in|left|should)(?: |$)|$)|that(?! (?:got|brings?|gives?|makes?|earns?|sold|sells?|buys?|owes?|ha|are|were|is|was|did|do|never|no|bought|owe|paid|will|people|(?:wo)?man|lady|girl|boy|customer|customers|i|we|they|my|expires?|needs?|should|cost|goes|c[ao]me\\b)))(?: all)?(?: (?:was|were) paid(?= (?:by|in|with) ))?',
  there: 'there(?! (?:is|are|was|were|has|have|any|an?|no|some|enough)\\b)|(?:in|at) that (?:shop|store|branch)',
  'it have':
    '(?:is|was) it in(?! (?:total|all))|any(?= (?:been|of (?:it|them|those|these)|in|on|left|more|today|yesterday|this|last)(?: |$)|$)',
  he: 'that (?:person|customer|(?:wo)?man|lady|girl|boy|staff|seller)|he|she|e|him|her|his|hers|from them',

  'most big': 'biggest|largest|highest|(?:my|our) main(?= (?:expenses?|costs?|customers?))',
  most: 'good pass|most(?:ly)?|(?:just )?(?:the |our |my )?top(?: (?:\\d+|three|five|ten))?|plenty|on top|(?:in the )?lead(?:ing)?|best(?: \\d+| ones?$)?|popular|strongest|fast(?:er|est)?|pass|more than (?:any ?body|any ?one|everybody|everyone)(?: else)?',
  'most busy': 'busiest|busier|peak',
  least: 'least|quiet(?:est)?|slowest|slowly|fewest|worst|weakest|bad pass|poorest',
  latest: '(?:when )?last(?: time)?|latest|most recent(?:ly)?',
  earliest: '(?:when )?first(?: time)?|oldest|longest|earliest',
  average:
    'average|avg|(?:on average )?(?:(?:each time|when) they (?:buy|come|shop|visit)|each time|per (?:sale|visit))|on average|(?:usually|normally|typically)(?= spend)',
  each: '(?:split|broken down|grouped|break (?:it|that|them) down) (?:(?:it|that|them) )?(?:by|per)|for each|each(?: of (?:them|these|those))?(?: one)?|every|per|by(?= (?:day|week|month|product|item|category|customer|staff|cashier|store|shop|size|colou?r|supplier|(?:payment )?method)(?: |$))',
  compare: `(?:more or less )?than|as (?:well|good|much|many) as|vs|versus|against|compared?(?: to| with)?|better|more|higher|(?:what(?:s| is| was) the )?difference|don pass|beat|by how much|how much more`,
  'less compare': 'less|fewer|worse|lower|how much less',
  'change compare':
    'drop|dropped|fall|fell|rise|improved?|improving|grow|grew|growing|increased?|decreased?|changed?|(?:(?:go|gone|going|went) )?(?:up|down)',

  pieces: 'quantity(?: of)?|units?|pieces?|pcs',
  product: 'goods|articles?|products?|items?|things?|pairs?|bottles?|packs?|market|stuff',
  /** Nothing is told of what happens elsewhere, of one piece, and of where there are the most people. */
  unknown:
    'what took|what (?:did|has) (?!we |i |the )\\w+ (?:take|taken)|on hold|main (?:expenses?|costs?|customers?)|that (?:size|colou?r)|what (?:was|is|were) (?:it|that|they) for$|who refunded|still have(?= .* that )|missing(?! from )|lost|lose|been paid|how far (?:are|is)|how many (?:colou?rs|sizes|categories)|(?:on |in )?that (?:day|week|month)|(?:i|we) have (?:any |a )?debts?|all of (?:them|those|these)|(?:more|less|fewer) than \\d+|(?:paid|given) to(?! (?:us|me))|has (?:the )?(?:more|most) money|(?:a|every|most) (?:normal |good )?(?:mon|tues|wednes|thurs|fri|satur|sun)day|together with|who(?:s| is| dey| came)? last$|most often|(?:for )?the first time|first time (?:customers?|buyers?)|(?:those|these|the) units|(?:makes?|made) the difference|why(?: not)?|will|should|can|could|would|how long|where|enough|afford|predict|forecast|(?:i|we) (?:\\w+ )?(?:owe|owing)|(?:at|in|from|to) (?:the )?market|who (?:sold|bought) what|(?:sell|sold) all (?:the|our|my)|(?:i|we) (?:first|most) (?:buy|bought|pay|paid)|black friday|at a loss|how many products (?:do )?(?:i|we) (?:have|get|sell)$|(?!does)\\w{3,}s (?:customers|clients|buyers)|than an? (?:day|week|month|year)' +
    '|(?:most|more|fewer|fewest|less) (?:people|persons|customers|clients|buyers)',
  /** Of a single one. */
  apiece:
    'one(?! (?:day|week|month|year))(?= )|(?:on|for|from|per|in|with) (?:one|each|each one|every one)$|(?:on|for|from|per) one(?! (?:day|week|month|year|customer))|on an?(?! (?:\\w*day|week|month|year|good|normal|single))|apiece|(?:on |for |from |in )?(?:per|each|an?|one|every) (?:unit|piece|item|pair)',
  category: '(?:product )?(?:category|categories)',
  customer: 'customers?|clients?|buyers?|shoppers?',
  seller:
    'staff(?: members?)?|sellers?|employees?|cashiers?|workers?|team(?: members?)?|sales ?(?:person|people|man|men|girls?|boys?)|colleagues?|girls?|boys?',
  people: 'people|everybodys|persons?|(?:wo)?man|lady|guys?|everybody|everyone',
  store: 'stores?|shops?|branch|branches',
  everywhere: '(?:two|both|all)(?: of)?(?: my| our| the)? (?:stores?|shops?|branches)',
  'which supplier order':
    'who (?:do|did|have) (?:i|we) (?:usually |normally |always )?(?:buy|get|order|bought|ordered|got)(?=.* from\\b)|who (?:supplies|supplied|sells us)',
  supplier: 'suppliers?|wholesalers?|vendors?',
  'which method pay': '(?:payment )?methods?',
  'which hour': '(?:at |by )?(?:what|which|wetin be the|wat) (?:time|hours?)(?: of (?:the )?day)?',
  hour: '(?:time|hour) of (?:the )?day|hours?|hourly',
  weekday: 'day of (?:the )?week|weekday',
  'which weekday': 'when (?:do|does)(?= .*\\b(?:most|least|best)\\b)|(?:which|what|wat) days? (?:do|does)',
  day: '(?:sales? )?days?|daily',
  week: '(?:sales? )?weeks?',
  month: '(?:sales? )?months?',
  size: 'sizes?',
  colour: 'colou?rs?',

  sell: 'sells?|selling|sold|moves?|moving|moved|turnover|revenue|takings|income|perform(?:ed|ing)?|went',
  'not sell': `(?:(?:make|made|have|had|has) )?${no} (?:sell|sold|selling|sales?|move|moved|moving)(?: anything)?|(?:sell|sold) nothing|(?:just )?sitting(?: down)?(?: there| on the shelf| on the shelves)?|gathering dust|dead stock|stuck`,
  sale: 'basket(?: size| value|(?= (?:today|yesterday|this|last)))|sales?|transactions?|receipts?|invoices?|business',
  /** Asks for a price, unless it is about some days. */
  charge:
    'how much (?:(?:do|are|am|dey) )?(?:i|we) (?:dey |now )?(?:sell|selling|charge)|charge|(?:sell|sells|selling|go)(?: it| them)? for$',
  earn: 'makes?|making|made|realised?|earn(?:s|ed|ing)?|(?:bring|brings|bringing|brought)(?: come| in)?|(?:came|come) in from|took in|came from|(?:get|got) from',
  enter: 'came in|come in(?!$)',
  'sell most':
    'best ?(?:sellers?|selling)|top selling|(?:selling|sells?|moving|moves?) (?:very )?(?:fast|well)|hot cakes?|(?:has|have|had|with) (?:the )?(?:highest|best|top|biggest) sales',
  'sell least':
    'slow (?:goods|products|items|stock|movers?)|slowest moving|slow moving|(?:slow|slowest|worst|poorest|weakest) (?:sellers?|selling)|(?:has|have|had|with) (?:the )?(?:lowest|worst|smallest|poorest) sales',
  buy: 'buys?|buying|bought|purchases?|purchased|shopped|visit(?:ed)?|patroni[sz]ed?|c[ao]me(?= (?:this|last|in|today|yesterday|here|again)|$)|c[ao]me to buy|(?:ask|asks|asked|asking|come|comes|came) for|want',
  'customer buy':
    '(?:customers?|people|persons|buyers) (?:came|come|entered|walked)(?: in)?(?: (?:to|and) (?:buy|bought))?',
  'not buy': `(?:(?:make|made|have|had|has) )?${no} (?:buy|bought|buying|purchases?)(?: anything)?|(?:buy|bought) nothing`,
  pay: 'pays?|paid|payed|paying|used?',
  collect:
    'payments?|(?:c[ao]me )?(?:in )?(?:through|via)|(?:get|got|getting|(?:i|we) been) paid|collect|collected|receive|received|take|took|taken|enter',
  'gross profit': 'gross profits?',
  profit:
    '(?:left(?: over)?|remain(?:s|ing)?) after (?:all |my |our |the )*(?:expenses|costs|bills|everything)|profits?|profitable|gains?|(?:make|made|making)(?: any)? money|loss|(?:after|less|minus) (?:removing |paying |deducting |taking out )?(?:all )?(?:my |our |the )?(?:expenses|costs|bills|everything)|net',

  owe: `receivables|(?:unpaid|open|outstanding) balances?|(?:has|have|needs?) to pay (?:me|us)|(?:(?:am|are) (?:i|we) )?owed|owes?|owing|debts?|unpaid|outstanding(?: balances?)?|on credit|(?:any|his|her|their) balance|balance left|hold(?:ing)?(?: from (?:me|us))?|outside|due from|${no} (?:pay|paid|settled?|cleared?)(?: me| us)?${debt}*|${no} (?:completed?|finish(?:ed)?|balanced?)${debt}+`,
  /** Nothing is known of who did that, and when. */
  settled: `(?:pay|paid|settled?|cleared?|(?:completed?|finish(?:ed)?)(?! completely))(?: me| us)?${debt}+|settled?|cleared?|(?:all|everything)(?: \\w+)? paid(?: for)?`,
  'customer owe': 'debtors?',
  pending: `(?:i |we )?(?:need|have|want) to (?:approve|decide|confirm)(?: on)?|(?:they (?:are )?)?waiting for (?:me|us) to approve|pending|unfinished|waiting(?: for)?(?: me to| my| our)? (?:ok|okay|yes|approval|approve)|waiting|(?:(?:i |we )?(?:have|need) )?to approve|(?:needs? (?:my |our )?)?approvals?|${no} (?:finished|completed?|approved|approval)`,

  left: '(?:are|have) (?:we|i) (?:run |ran )?out of(?! any|$)|(?:on|dey) ground|left|remain|remains|remaining|available|stocks?(?: levels?)?|inventory|dey store',
  have: 'still get|(?:has|have|got)(?= (?:the )?(?:more|most|fewest|fewer|less|least) (?!sales|money|customers|debts?|orders|profit|expenses|returns|people))|have (?:(?:i|we) )?(?:saved|registered|stored|on (?:my|our|the) (?:list|books|phone|system|app))|(?:is|are) in(?! (?:total|all)\\b)|have(?! (?:we|i|they|people|customers) (?:\\w+ )?(?:\\w+ed|sold|bought|paid|made|spent|put|taken)(?: |$))|had(?! (?:they|he|she) )|got|any|(?:is|are) there|(?:we|i) get$|(?:inside|in|for|on) (?:the |my |our )?(?:store|shop|shelf|shelves)',
  get: 'gets?|gotten',
  price: '(?:selling )?prices?',
  'most price':
    '(?:(?:most )?(?:expensive|costly)|dearest|costliest|highest price)(?: (?:thing|item|product) (?:we|i) sell)?',
  'least price': '(?:cheapest|least expensive)(?: (?:thing|item|product) (?:we|i) sell)?',
  is: 'how much (?:is|be|are|for)(?! (?:left|in stock|there))|na how much',
  cost: 'costs?',
  worth: 'worth|value|(?:tied|locked) (?:down|up)(?: in)?|sitting in',
  low: `(?:below|under|at) (?:their |the |its )?(?:(?:low )?stock (?:level|limit)|minimum|limit|reorder level)|(?:${soon} )?low|(?:${soon} )?finishing|${soon} (?:out|finish|finished|run out)(?: soon)?|(?:finish|run out) soon|remain(?:ing)? small|(?:almost|nearly) gone|(?:few|little|small) (?:left|remaining)`,
  out: `(?:are|have) (?:we|i) (?:run |ran )?out of|finish|finished|sold out|out of stock|ran out|run out|${no} (?:in (?:the )?(?:stock|store|shop)|available|left)`,
  'they phone': '(?:his|her|their) (?:number|contact)',
  phone: '(?:phone|mobile|contact|whatsapp)(?: numbers?| details)?|number to call',
  expired: 'expired|don expire|did(?= .*\\bexpire)',
  expiring: `(?:${soon} )*(?:expires?|expiring)(?: soon)?|(?:${soon} )+spoil(?: soon)?|spoil soon|(?:close to|near) (?:expiry|expiring)`,
  'it restock': '(?:should|must|can|do) (?:i|we) (?:need to |have to )?(?:order|buy|restock|get) (?:some )?more$',
  restock:
    '(?:needs? )?restock(?:ing)?|reorder|replenish|stock up(?: on)?|buy more|(?:(?:i|we) )?(?:should|must|(?:(?:need|have) )?to) (?:i |we )?(?:restock|reorder|order|buy)(?: first| next| more)?(?: (?:at|from|in) (?:the )?market)?|need to get|(?:i|we) need$|(?:make (?:me )?(?:a |my )?)?(?:market|shopping) list' +
    '|(?:i am|im|we are) going to (?:buy|order|restock)(?: goods| things| stock)?|(?:i|we) go (?:buy|order)|to be (?:ordered|bought|restocked)',

  'pay spend': `(?:i|we) ${ever}(?:pay|paid|payed)`,
  'latest spend': '(?:i|we) last (?:pay|paid)',
  spend:
    '(?:go|goes|going|gone|went) out(?! of)|spends?|spent|spending|expenses?|chop|eat(?:s|ing)?(?: (?:up )?(?:my|our|the|all my) money)?|(?:gone|went|go|going) (?:on|to|into)|put (?:into|in|on)',
  bill: 'bills?|due|(?:have|has|need|supposed|got) to (?:be paid|pay)|to be paid|(?:should|must|will|do) (?:i|we) (?:have to |need to )?pay|(?:am|are) (?:i|we) paying|(?:i|we) go pay',
  'cost ours':
    'how much (?:do|did|dey) (?:i|we) (?:buy|pay for|get)|what (?:do|did) (?:i|we) pay for|how much (?:i|we) (?:dey )?(?:buy|bought)(?! from)|(?:i|we) (?:buy|bought|get|got) (?:it|them) for|when (?:i|we) (?:bought|got) (?:it|them)|(?:it )?costs? (?:us|me) to buy|costs? (?:us|me)|(?:cost|buying) price',
  order:
    'ordered|(?:purchase |supplier )?orders?(?: (?:did|have) (?:we|i) (?:send|sent|make|made|placed?))?|(?:order )?status',
  open: 'open',
  arrived:
    '(?:brought|delivered|sent|supplied)(?: me| us)? (?:my|our|the)(?= (?:orders?|goods|things))|(?:arrived?|delivered|reach(?:ed)?|landed|come)(?: in)?(?: (?:the )?shop)?(?: everything| all| yet)?$',
  /** Goods also come in without an order. */
  'latest order purchase': '(?:i|we) last (?:buy|bought|order|get)(?: more(?= of))?',
  'order purchase': `(?:i|we) ${ever}(?:buy|bought|purchased?)`,
  coming: 'dey road|on (?:the|its|their) (?:way|road)|dispatched|coming|deliver(?:y|ies)',
  missing: `missing(?= from )|on order|still to (?:come|deliver|be delivered)|${no} (?:arrived|delivered|come|here)|waiting for(?: from)?$|waiting for(?= from )`,
  deadline:
    'before (?:the )?(?:new year|christmas|weekend|market day|(?:end of )?(?:the )?(?:year|month|week)|next (?:week|month|year))|for (?:the )?(?:new year|christmas)',

  new: 'new|registered|signed up',
  late: 'late|slow|issues?(?: (?:i|we) should review)?',
  attention: '(?:needs? )?(?:my |our )?attention|urgent|problems?|going on|(?:should|must) (?:i|we) (?:do|know)',
  how: 'good or bad|how(?:s| is| are) (?:it|things|everything|business) going|how(?:s| is| was) business|doing(?: (?:well|fine|ok|okay))?|how(?:s| (?:far|market|is|was|are|were|did|does|has|have))(?: (?:things|we|i))?(?: (?:do|doing|done|going|go))?|how (?:the |my |our )?(?:business|market) (?:is|was|be|dey)(?: going)?|what happened',
  /** Who doesn't lead the business speaks of their own sales. */
  i: 'i|my(?= sales?(?: |$))',
  /** They change no answer. */
  filler:
    '(?:do|did|are) (?:our |the |my )?(?:people|customers)(?= (?:\\w+ )?(?:mostly|pay|paying)\\b)|have|had|whole|gives|at all|let me have|is it true(?: that)?|just|really|actually|simply|kindly|completely|totally|exactly|roughly|around|maybe|even|nko|sha|abi|sir|madam|boss|any idea|up to now|(?:till|until) now|to date|as (?:at|of) (?:now|today)|(?:\\d+|two|three|four|five|six|ten)(?= (?:best|top|biggest|largest|most|worst|highest|slowest|lowest|products|items|things|goods|customers|debtors|sellers|days))|you|looking|coming up|going$|(?:would|could|can|will) you(?: please)?(?: check)?|i (?:would|should|d) like to (?:know|see)|whether|dear(?: \\w+)?|assistant|my friend|yo|lol|omg|hmm+|um+|oga|bro|sis|biko|jare|ehn?|okay|quick(?: question| one)?|just checking|by the way|too|as well|anywhere|somewhere|stuff|will(?= (?:it|that|this|they) cost)|(?:the )?(?:names?|list) of|of mine|go(?= compared)|(?:for|on|in|with|into) (?:the |my |our )?(?:whole )?business|so (?:that )?(?:i|we) can call(?: them| him| her)?|inside|' +
    'the latest on|(?:the|my|our|your) (?:shop|store)|do you know|since (?:we|i) (?:started|opened|began)|we|a|an|the|my|our|us|me|is|are|was|were|be|been|am|im|do|does|did|doing|don|dey|na|o|sef|wey|abeg|so much|so|far|of|in|on|at' +
    '|for|to|and|or|with(?= (?:the )?(?:most|least|highest|lowest|biggest|(?:bank )?transfer|cash|card|pos))|(?:by|from)(?! (?:mon|tues|wednes|thurs|fri|satur|sun)day)' +
    '|that|(?:(?:in|for) )?this (?:shop|store)' +
    '|with (?:us|me)|still|already|yet|now(?!adays|$)|please|pls|plz|about|has|as|single|ever|also|exactly|again|here' +
    '|(?:was|were) there|there|usually|normally|go$|(?:what|wat|how) about|(?:can|could) you|(?:can|could|may) i (?:see|get|have|know)|(?:tell|show|give)(?: me)?|let me (?:know|see)' +
    '|i (?:want|wan|need) (?:to )?(?:know|see)|during|within|between|across|either|something|over(?= the (?:last|past))' +
    '|all (?:types|kinds|sizes|colours|colors)|like|placed?|hi|hello|hey|good (?:morning|afternoon|evening)',
  /** Lately, unless it is about what is so right now. */
  now: '(?:right )?now$|rn|at the moment|currently|these days|nowadays|at present',
  with: 'with(?! (?:us|me)(?: |$))',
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
  const plain = text
    .normalize('NFD')
    .replace(/[\p{M}'‘’]/gu, '')
    .replace(/(?<=\d)(?=(?:ml|l|yd|cm)\b)/gi, ' ')
    .replace(/\bhw\b/gi, 'how');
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
  const found = patterns.map(({ senses, pattern }) => ({ senses, text: pattern.exec(words.join(' '))?.[0] ?? '' }));
  const [longest] = found.sort((a, b) => b.text.length - a.text.length);
  return longest?.text ? { senses: longest.senses, length: longest.text.split(' ').length } : null;
}

/** Every word that stands in a phrase. */
export const phraseWords: readonly string[] =
  Object.values(phrases)
    .join(' ')
    .match(/[a-z]{2,}/g) ?? [];
