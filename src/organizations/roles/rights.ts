/** What somebody wants of a role that is not saved yet: the rights that it should have by then, or no longer have. */
export type Wishes = Record<string, boolean>;

/** The rights that a role would have. Those that nobody touched follow the stored role, which others may change too. */
export const withWishes = (stored: readonly string[], wishes: Wishes): string[] => [
  ...stored.filter((key) => wishes[key] !== false),
  ...Object.keys(wishes).filter((key) => wishes[key] && !stored.includes(key)),
];

export const isWishOpen = (stored: readonly string[], wishes: Wishes): boolean =>
  Object.entries(wishes).some(([key, wanted]) => wanted !== stored.includes(key));

/** Those that are still open once some have been saved: a wish may have changed its mind meanwhile. */
export const without = (wishes: Wishes = {}, done: Wishes): Wishes =>
  Object.fromEntries(Object.entries(wishes).filter(([key, wanted]) => done[key] !== wanted));

/** The rights of which a wish was sent before, and is the same still, though the stored role says otherwise. */
export const stillOpen = (stored: readonly string[], wishes: Wishes, sent: Wishes = {}): string[] =>
  Object.keys(sent).filter((key) => sent[key] === wishes[key] && sent[key] !== stored.includes(key));
