/**
 * Stored values that the first page needs. They are read at once while the app's modules still load, and `peekStorage`
 * returns them without waiting.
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
