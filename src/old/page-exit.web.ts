/**
 * Asks before the browser takes the user away by its own buttons, which the app's pages don't see. The browser itself
 * asks before it reloads or closes the tab. Returns what lets go of the page.
 */
export function holdPage(leave: () => Promise<boolean>, isInView: () => boolean) {
  const { navigation } = window;
  const stay = (event: Event) => event.preventDefault();
  const ask = async (event: NavigateEvent) => {
    // The app moves along this history too, when its own way back is taken.
    if (event.navigationType !== 'traverse' || !event.userInitiated || !event.cancelable || !isInView()) return;
    event.preventDefault();
    const { key } = event.destination;
    if (await leave()) navigation.traverseTo(key);
  };
  window.addEventListener('beforeunload', stay);
  navigation?.addEventListener('navigate', ask);
  return () => {
    window.removeEventListener('beforeunload', stay);
    navigation?.removeEventListener('navigate', ask);
  };
}
