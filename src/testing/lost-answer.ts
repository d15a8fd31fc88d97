/** The answer to a change of a sale gets lost, and right after it nobody can read whether it was made. */
export const lostAnswer = (method: string, path: string) => {
  const sale = { method: 'GET', path: '/stores/*/sales/*/', times: 1 };
  // Before it is sent, the sale is read once.
  return [{ method, path, drop: 'reply' as const, times: 1 }, sale, { ...sale, drop: 'request' as const }];
};
