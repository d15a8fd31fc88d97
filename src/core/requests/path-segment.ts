import { ApiError } from './api-error';

/**
 * Encodes a value as one part of a path. Throws a 404 for values that would change the path, such as ".." or an empty
 * text.
 */
export function pathSegment(value: unknown): string {
  const text = typeof value === 'string' || typeof value === 'number' ? String(value) : '';
  if (['', '.', '..', 'NaN'].includes(text)) throw new ApiError('Not found.', { status: 404 });
  return encodeURIComponent(text);
}

/** `['stores', 7, 'sales']`, whose parts `toPath` encodes, or a text, which is used as it is. */
export type Path = string | readonly (string | number)[];

export const toPath = (path: Path): string =>
  typeof path === 'string' ? path : `/${path.map((step) => pathSegment(step)).join('/')}/`;

/** The id in a route parameter: a positive whole number, else 0. */
export function routeId(value: unknown): number {
  const id = typeof value === 'string' && /^\d+$/.test(value) ? Number(value) : value;
  return typeof id === 'number' && Number.isSafeInteger(id) && id > 0 ? id : 0;
}

export type RouteParam = string | string[] | undefined;

/** A parameter that is in the address twice is a list. */
export const firstParam = (param: RouteParam): string | undefined => (Array.isArray(param) ? param[0] : param);
