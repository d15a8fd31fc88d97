import type { NativeIntent } from 'expo-router';
import { headStart } from './first-place';
import { peekHome } from './session/held-session';

const BARE_LINK = /^kelvaro:\/\/\/?(\?|$)/;

/**
 * A start that names no page begins in the business for whoever is at home in one: the start page would only send them
 * there. Every start waits for what was read ahead, or its first page would be drawn in the wrong colours. In a running
 * app such a link brings it to the front; signing on with Google returns by one, to the page that waits for it.
 */
export const redirectSystemPath: NonNullable<NativeIntent['redirectSystemPath']> = async ({ path, initial }) => {
  const isBare = BARE_LINK.test(path);
  if (!initial) return isBare ? null : path;
  await headStart;
  return (isBare && peekHome()) || path;
};
