import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { BelowMessages } from '@/core/alerts/message-room';
import { IMPATIENT_MS } from '@/core/use-hold-true';
import { IsTightForButtons } from './button';
import { IsHeldForButtons, useAreButtonsHeld } from './held-buttons';
import { FirstMoment } from './second-tap';
import { useTheme } from './theme/use-theme';
import { useIsInView } from './use-just-opened';
import { MAX_CONTENT_WIDTH } from './widths';

type PageFooterProps = {
  /** Why the main button takes no press, or what it will do. */
  note?: string | false;
  /** It takes the place of the one before, with its main button under the same finger. */
  isNextStep?: boolean;
  children?: ReactNode;
};

/** The place of a page's main buttons: below what scrolls, under the thumb, clear of the system's bar. */
export function PageFooter({ note, isNextStep, children }: PageFooterProps) {
  const { colors } = useTheme();
  const { width, fontScale } = useWindowDimensions();
  const { bottom } = useSafeAreaInsets();
  const isInView = useIsInView();
  const look = { paddingBottom: bottom, backgroundColor: colors.background, borderTopColor: colors.outlineVariant };
  return (
    <BelowMessages isInView={isInView} style={[styles.footer, look]}>
      <View style={styles.column}>
        <IsTightForButtons value={width < 360 * fontScale}>
          {note ? <Text variant="bodyMedium">{note}</Text> : null}
          <IsHeldForButtons value={useAreButtonsHeld()}>{children}</IsHeldForButtons>
        </IsTightForButtons>
      </View>
      <FirstMoment lingerMs={isNextStep ? IMPATIENT_MS : undefined} />
    </BelowMessages>
  );
}

const styles = StyleSheet.create({
  footer: { borderTopWidth: StyleSheet.hairlineWidth },
  column: { width: '100%', maxWidth: MAX_CONTENT_WIDTH, alignSelf: 'center', padding: 16, gap: 12 },
});
