export const randomText = (length: number) =>
  Array.from({ length }, () => Math.floor(Math.random() * 36).toString(36)).join('');

/** The "Idempotency-Key" by which the backend knows a repeated call. */
export const makeIdempotencyKey = () => `inv_${Date.now()}_${randomText(8)}`;

/** The options of a call that the backend does once for each key. */
export const keyed = (key: string) => ({ headers: { 'Idempotency-Key': key } });
