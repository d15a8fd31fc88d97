import { headStart } from './head-start';
import { peekHome } from './session/held-session';

// As on a phone, whoever is at home in a business begins there, without a look at the start page.
void headStart.then(() => {
  const home = peekHome();
  if (home && location.pathname === '/') history.replaceState(null, '', home);
});
