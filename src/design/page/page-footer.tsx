/*
 * Lays out a strip with an optional note above the page's main buttons, in a centred column. It
 * reads the window, the safe area and the theme, and passes what the buttons need down through
 * providers.
 */
import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { BelowMessages } from '@/core/alerts/message-room';
import { AreButtonsTight } from '@/design/buttons/button';
import { AreButtonsHeld, useAreButtonsHeld } from '@/design/buttons/held-buttons';
import { useTheme } from '@/design/theme/use-theme';
import { useIsInView } from './use-is-in-view';
import { MAX_CONTENT_WIDTH } from './widths';

type PageFooterProps = {
  /** Why the main button is disabled, or what it will do. */
  note?: string | false;
  /**
   * The buttons. They render inside both providers, while the note is outside `AreButtonsHeld`.
   */
  children?: ReactNode;
};

/** The place for a page's main buttons, below the scrolling content and above the system's navigation bar. */
export function PageFooter({ note, children }: PageFooterProps) {
  const { colors } = useTheme();
  // Larger text needs a wider window: at a font scale of 1.5, buttons are tight below 540 points
  // instead of 360.
  const { width, fontScale } = useWindowDimensions();
  const { bottom } = useSafeAreaInsets();
  const isInView = useIsInView();
  const look = { paddingBottom: bottom, backgroundColor: colors.background, borderTopColor: colors.outlineVariant };
  // `useAreButtonsHeld` runs as part of this component, so it reads the value around the footer,
  // not the one provided here.
  return (
    <BelowMessages isInView={isInView} style={[styles.footer, look]}>
      <View style={styles.column}>
        <AreButtonsTight value={width < 360 * fontScale}>
          {note ? <Text variant="bodyMedium">{note}</Text> : null}
          <AreButtonsHeld value={useAreButtonsHeld()}>{children}</AreButtonsHeld>
        </AreButtonsTight>
      </View>
    </BelowMessages>
  );
}

const styles = StyleSheet.create({
  footer: { borderTopWidth: StyleSheet.hairlineWidth },
  column: { width: '100%', maxWidth: MAX_CONTENT_WIDTH, alignSelf: 'center', padding: 16, gap: 12 },
});
