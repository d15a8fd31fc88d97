type Watcher = (status: number, url: string) => void;

const watchers = new Set<Watcher>();

/** Hears of every call that the backend turned away as forbidden or as about nothing that is there. */
export function watchRefusals(watcher: Watcher): () => void {
  watchers.add(watcher);
  return () => {
    watchers.delete(watcher);
  };
}

export function tellOfRefusal(status: number, url: string) {
  if (status === 403 || status === 404) for (const watcher of watchers) watcher(status, url);
}
