import type { Href, NativeIntent } from 'expo-router';
import { extractExpoPathFromURL } from 'expo-router/build/fork/extractPathFromURL';
import { openAbove, openLink } from '@/core/routes/go-to';
import { headStart } from './first-place';
import { peekHome } from './session/held-session';

/** The page that a link names; none if it only names the app. */
const pageOf = (link: string) => extractExpoPathFromURL([], link).replace(/^\/+|^\?.*/, '');

/**
 * Pages of the workspace open from the signed-in area (`use-links`), also when a link starts the app. A start that names no page
 * begins in the business for a user who is at home in one. Every start waits for what was read ahead, or its first page would
 * have the wrong colours. In a running app a link without a page brings it to the front: signing on with Google returns by one.
 */
export const redirectSystemPath: NonNullable<NativeIntent['redirectSystemPath']> = async ({ path, initial }) => {
  const page = pageOf(path);
  const isInWorkspace = /^(\([^/]*\)\/)*org(\/|\?|$)/.test(page);
  if (isInWorkspace) openLink(`/${page}` as Href);
  else if (page && !initial) openAbove(`/${page}` as Href);
  if (!initial) return null;
  await headStart;
  return page && !isInWorkspace ? path : (peekHome() ?? (page ? '/' : path));
};
