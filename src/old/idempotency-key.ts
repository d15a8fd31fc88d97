import { randomText } from '@/core/formats/text';

/** The "Idempotency-Key" by which the backend knows a repeated call. */
export const makeIdempotencyKey = () => `inv_${Date.now()}_${randomText(8)}`;

/** The options of a call that the backend does once for each key. */
export const keyed = (key: string) => ({ headers: { 'Idempotency-Key': key } });
