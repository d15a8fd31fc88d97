/** A list of listeners. `subscribe` returns the function that removes the listener. */
export function createListeners<News extends unknown[] = []>() {
  const listeners = new Set<(...news: News) => void>();
  return {
    subscribe(listener: (...news: News) => void): () => void {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    tell(...news: News) {
      for (const listener of listeners) listener(...news);
    },
  };
}
