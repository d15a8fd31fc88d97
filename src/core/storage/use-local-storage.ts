import { useEffect, useRef, useState } from 'react';
import { isDeepEqual } from '@/core/formats/lists';
import { isRecord } from '@/core/is-record';
import { getStorage, peekStorage, removeStorage, setStorage } from './storage';

type Listener = (value: unknown) => void;

const listeners = new Map<string, Set<Listener>>();

function listen(key: string, listener: Listener) {
  const group = listeners.get(key) ?? new Set();
  listeners.set(key, group.add(listener));
  return () => {
    group.delete(listener);
    if (group.size === 0 && listeners.get(key) === group) listeners.delete(key);
  };
}

function publish(key: string, value: unknown) {
  for (const listener of [...(listeners.get(key) ?? [])]) listener(value);
}

const reads = new Map<string, Promise<unknown>>();

/** Rows of a list that are rendered together share one read. */
function readStored(key: string): Promise<unknown> {
  const read = reads.get(key) ?? getStorage(key).finally(() => reads.delete(key));
  reads.set(key, read);
  return read;
}

function merge<T>(held: T, incoming: unknown): T {
  return (isRecord(held) && isRecord(incoming) ? { ...held, ...incoming } : incoming) as T;
}

/** A stored value shared by all mounted components: a change in one shows in the others. */
export function useLocalStorage<T>(key: string, initial: T) {
  const [first] = useState(() => {
    const stored = peekStorage(key);
    return { isKnown: stored !== undefined, value: merge(initial, stored ?? initial) };
  });
  const [state, setState] = useState(first.value);
  const [ready, setReady] = useState(first.isKnown);
  const latest = useRef(first.value);
  /** The key whose stored value is part of the state. Later changes come from the listener. */
  const loadedKey = useRef(first.isKnown ? key : null);

  const accept = (incoming: unknown) => {
    const next = merge(latest.current, incoming);
    if (isDeepEqual(next, latest.current)) return;
    latest.current = next;
    setState(next);
  };

  const load = async (isCurrent = () => true) => {
    if (loadedKey.current === key) return;
    const stored = await readStored(key);
    if (!isCurrent() || loadedKey.current === key) return;
    loadedKey.current = key;
    if (stored !== null) accept(stored);
  };

  // biome-ignore lint/correctness/useExhaustiveDependencies: reads and subscribes again only for another key
  useEffect(() => {
    let isCurrent = true;
    const stopListening = listen(key, accept);
    void load(() => isCurrent).then(() => {
      if (isCurrent) setReady(true);
    });
    return () => {
      isCurrent = false;
      stopListening();
    };
  }, [key]);

  return {
    state,
    ready,
    /** Waits until the stored value is loaded, so that an early change doesn't overwrite it. */
    update: async <Field extends keyof T & string>(field: Field, value: T[Field]) => {
      if (loadedKey.current !== key) await load();
      const next = merge(latest.current, { [field]: value });
      if (isDeepEqual(next, latest.current)) return;
      // Stored before the pages render, since the app can be closed at any moment.
      const written = setStorage(key, next);
      accept(next);
      await written;
      publish(key, next);
    },
    reset: async () => {
      await removeStorage(key);
      if (isDeepEqual(latest.current, initial)) return;
      latest.current = initial;
      setState(initial);
      publish(key, initial);
    },
  };
}
