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

/** A path as its steps, `['stores', 7, 'sales']`, or ready-made where it is none of the usual form. */
export type Path = string | readonly (string | number)[];

export const toPath = (path: Path): string =>
  typeof path === 'string' ? path : `/${path.map((step) => pathSegment(step)).join('/')}/`;

/** The id in a route parameter: a positive whole number, else 0. */
export function routeId(value: unknown): number {
  const id = typeof value === 'string' && /^\d+$/.test(value) ? Number(value) : value;
  return typeof id === 'number' && Number.isSafeInteger(id) && id > 0 ? id : 0;
}

export type RouteParam = string | string[] | undefined;

/** A parameter that an address names twice comes as a list. */
export const firstParam = (param: RouteParam): string | undefined => (Array.isArray(param) ? param[0] : param);
