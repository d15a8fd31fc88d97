import { ApiError } from './api-error';

/**
 * A value as one segment of a path. What would make the path name something else ("..", an empty text) fails like
 * a record that does not exist, before anything is sent.
 */
export function pathSegment(value: unknown): string {
  const text = typeof value === 'string' || typeof value === 'number' ? String(value) : '';
  if (['', '.', '..', 'NaN'].includes(text)) throw new ApiError('Not found.', { status: 404 });
  return encodeURIComponent(text);
}

/** The id in a route parameter: a positive whole number, else 0. */
export function routeId(value: unknown): number {
  const id = typeof value === 'string' && /^\d+$/.test(value) ? Number(value) : value;
  return typeof id === 'number' && Number.isSafeInteger(id) && id > 0 ? id : 0;
}
