import { usePathname } from 'expo-router';
import { NavigationContext } from 'expo-router/react-navigation';
import { type ReactNode, use, useEffect, useState, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { BelowMessages } from '@/core/alerts/message-room';
import { useTheme } from './theme/use-theme';
import { MAX_CONTENT_WIDTH } from './use-max-width';

/** As long as the second half of a double tap may take. */
const DOUBLE_TAP_MS = 300;

/** The place of a page's main buttons: below what scrolls, under the thumb, clear of the system's bar. */
export function PageFooter({ children }: { children?: ReactNode }) {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const isInView = useIsInView();
  const justOpened = useJustOpened(isInView);
  const look = {
    paddingBottom: bottom,
    backgroundColor: colors.background,
    borderTopColor: colors.outlineVariant,
  };
  return (
    <BelowMessages isInView={isInView} style={[styles.footer, look]}>
      {/* The second half of a double tap was meant for the button at this place on the page before. */}
      <View style={[styles.column, { pointerEvents: justOpened ? 'none' : 'auto' }]}>{children}</View>
    </BelowMessages>
  );
}

/** True for a moment after the page came into view: new, shown again, or reused for another address. */
function useJustOpened(isInView: boolean): boolean {
  const pathname = usePathname();
  const view = isInView ? pathname : null;
  const [settledView, setSettledView] = useState<string | null>(null);

  useEffect(() => {
    if (view === null) return;
    const timer = setTimeout(() => setSettledView(view), DOUBLE_TAP_MS);
    return () => {
      clearTimeout(timer);
      setSettledView(null);
    };
  }, [view]);

  return view !== settledView;
}

/** Also true where there is no navigator, as in a sheet that is drawn above all pages. */
function useIsInView(): boolean {
  const navigation = use(NavigationContext);
  const subscribe = (onChange: () => void) => {
    const stops = [navigation?.addListener('focus', onChange), navigation?.addListener('blur', onChange)];
    return () => {
      for (const stop of stops) stop?.();
    };
  };
  return useSyncExternalStore(subscribe, () => navigation?.isFocused() ?? true);
}

const styles = StyleSheet.create({
  footer: { borderTopWidth: StyleSheet.hairlineWidth },
  column: { width: '100%', maxWidth: MAX_CONTENT_WIDTH, alignSelf: 'center', padding: 16, gap: 12 },
});
