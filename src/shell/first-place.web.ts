import { readAhead } from './head-start';
import { peekHome } from './session/held-session';

/** Begins before everything else. As on a phone, a user who works in a business begins there. */
export const headStart = readAhead().then(() => {
  const home = peekHome();
  if (home && location.pathname === '/' && !location.search) history.replaceState(null, '', home);
});
