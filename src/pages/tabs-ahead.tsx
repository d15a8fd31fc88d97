import { useIsFocused } from 'expo-router';
import { type ReactNode, startTransition, useDeferredValue, useEffect, useState } from 'react';
import { Platform, StyleSheet, View, type ViewStyle } from 'react-native';
import { OpenedContext } from '@/core/session/query-gate';
import { useOnceTrue } from '@/core/use-once-true';

const PAUSE_MS = 500;

/**
 * Renders the other tabs in advance while the user looks at the first, so that they open at once. Returns a function
 * that tells whether a tab still waits for that.
 */
export function useTabsAhead(names: string[]) {
  const [count, setCount] = useState(0);
  const isDone = count >= names.length;
  useEffect(() => {
    if (isDone) return;
    // A transition never delays the user's input.
    const timer = setTimeout(() => startTransition(() => setCount(count + 1)), PAUSE_MS);
    return () => clearTimeout(timer);
  }, [count, isDone]);
  return (name: string) => !names.slice(0, count).includes(name);
}

// In a browser, the keyboard would reach the hidden tabs.
const behind = Platform.OS === 'web' ? ({ visibility: 'hidden' } as ViewStyle) : null;

/** The page of a tab. Its queries wait until the user opens the tab. */
export function Tab({ children }: { children: ReactNode }) {
  const isFocused = useIsFocused();
  const wasOpened = useOnceTrue(isFocused);
  // Deferred, so that the page shows before its queries start.
  const isOpened = useDeferredValue(wasOpened);
  return (
    <OpenedContext value={isOpened}>
      <View style={[styles.fill, !isFocused && behind]}>{children}</View>
    </OpenedContext>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
