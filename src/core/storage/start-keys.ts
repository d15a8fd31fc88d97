/**
 * The keys on which the first page depends. They are read in one go while the app's modules still load, so that the
 * page is drawn at once instead of after several rounds of reading; `peekStorage` gives what they hold.
 */
export const START_KEYS = {
  user: 'authUserCache',
  serviceUser: 'authUserCache.serviceUser',
  guest: 'auth.guestOnboarding',
  owedSignOut: 'auth.signOutOwed',
  lock: 'auth.lock.locked',
  theme: 'app.theme.preferences',
  display: 'app.display.preferences',
};
