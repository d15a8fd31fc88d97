import type { NativeIntent } from 'expo-router';

const BARE_LINK = /^kelvaro:\/\/\/?(\?|$)/;

/**
 * A link that names no page only brings the running app to the front. Signing on with Google returns by one, to the
 * page that waits for it.
 */
export const redirectSystemPath: NativeIntent['redirectSystemPath'] = ({ path, initial }) =>
  !initial && BARE_LINK.test(path) ? null : path;
