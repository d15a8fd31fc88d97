import { useIsFocused } from 'expo-router';
import { type ReactNode, startTransition, useDeferredValue, useEffect, useState } from 'react';
import { Platform, StyleSheet, View, type ViewStyle } from 'react-native';
import { OpenedContext } from '@/core/session/query-gate';
import { useOnceTrue } from '@/design/use-once-true';

const PAUSE_MS = 500;

/**
 * Draws the tabs ahead, one after another, while the user looks at the first: to open one is then only to show it.
 * Says which are still to wait for that.
 */
export function useTabsAhead(names: string[]) {
  const [count, setCount] = useState(0);
  const isDone = count >= names.length;
  useEffect(() => {
    if (isDone) return;
    // A transition never delays what the user does.
    const timer = setTimeout(() => startTransition(() => setCount(count + 1)), PAUSE_MS);
    return () => clearTimeout(timer);
  }, [count, isDone]);
  return (name: string) => !names.slice(0, count).includes(name);
}

// In a browser the other tabs lie behind the open one, where the keyboard would still find them.
const behind = Platform.OS === 'web' ? ({ visibility: 'hidden' } as ViewStyle) : null;

/** A tab's page. What it needs from the backend waits until the tab is opened. */
export function Tab({ children }: { children: ReactNode }) {
  const isFocused = useIsFocused();
  const wasOpened = useOnceTrue(isFocused);
  // The page shows first.
  const isOpened = useDeferredValue(wasOpened);
  return (
    <OpenedContext value={isOpened}>
      <View style={[styles.fill, !isFocused && behind]}>{children}</View>
    </OpenedContext>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
