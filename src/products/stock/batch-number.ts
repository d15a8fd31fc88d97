function draw(): string {
  const day = new Date().toISOString().slice(0, 10).replaceAll('-', '');
  const number = Math.floor(Math.random() * 1000);
  return `BN-${day}-${String(number).padStart(3, '0')}`;
}

const suggestions = new Map<number, string>();

/**
 * A number for the next batch of a variant. It stays the same until it is taken, wherever the user goes meanwhile: a
 * batch that got no answer is known by it when it is sent again.
 */
export function suggestBatchNumber(variantId: number, taken: string[]): string {
  let suggestion = suggestions.get(variantId);
  while (!suggestion || taken.includes(suggestion)) suggestion = draw();
  suggestions.set(variantId, suggestion);
  return suggestion;
}
