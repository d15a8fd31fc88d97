import type { Href, NativeIntent } from 'expo-router';
import { extractExpoPathFromURL } from 'expo-router/build/fork/extractPathFromURL';
import { openLink } from '@/core/routes/go-to';
import { headStart } from './first-place';
import { peekHome } from './session/held-session';

/** The page that a link names; none if it only names the app. */
const pageOf = (link: string) => extractExpoPathFromURL([], link).replace(/^\/+|^\?.*/, '');

/**
 * A start that names no page begins in the business for whoever is at home in one: the start page would only send them
 * there. Every start waits for what was read ahead, or its first page would be drawn in the wrong colours. In a running
 * app such a link brings it to the front; signing on with Google returns by one, to the page that waits for it. Any other
 * opens its page as a notification does: left to itself, the router would close what lies between without a question.
 */
export const redirectSystemPath: NonNullable<NativeIntent['redirectSystemPath']> = async ({ path, initial }) => {
  const page = pageOf(path);
  if (!initial) {
    if (page) openLink(`/${page}` as Href);
    return null;
  }
  await headStart;
  return (!page && peekHome()) || path;
};
