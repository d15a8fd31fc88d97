import { type ReactNode, type RefObject, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { Button } from '@/design/button';
import { KeyboardAwareView } from '@/design/keyboard-aware-view';
import { useTheme } from '@/design/theme/use-theme';
import type { OnboardingMenuVariant } from './draft/onboarding-draft';
import { OnboardingHeader } from './onboarding-header';

type SetupPageProps = {
  /** What the header says. */
  title: string;
  noBack?: boolean;
  /** In place of the way back to the page before. */
  onBackPress?: () => void;
  variant?: OnboardingMenuVariant;
  picture?: ReactNode;
  heading?: string;
  /** The end of the heading, on a line of its own and in the app's colour. */
  accent?: string;
  intro?: string;
  children?: ReactNode;
  /** Stays under the thumb, whatever is scrolled or typed above it. */
  footer?: ReactNode;
  scrollRef?: RefObject<ScrollView | null>;
};

/** With less room, an open keyboard's for instance, the fields matter more than the picture. */
const ROOM_FOR_PICTURE = 400;

/** One question of a set-up: a picture, what is asked and why, the fields, and the way on. */
export function SetupPage(props: SetupPageProps) {
  const { title, noBack, onBackPress, variant = 'owner', scrollRef } = props;
  const { picture, heading, accent, intro, children, footer } = props;
  const { colors } = useTheme();
  const [hasRoom, setHasRoom] = useState(true);
  return (
    <KeyboardAwareView style={{ backgroundColor: colors.background }}>
      <OnboardingHeader title={title} noBack={noBack} onBackPress={onBackPress} variant={variant} />
      <ScrollView
        ref={scrollRef}
        onLayout={({ nativeEvent }) => setHasRoom(nativeEvent.layout.height >= ROOM_FOR_PICTURE)}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.content}
      >
        {picture && hasRoom ? <View style={styles.centred}>{picture}</View> : null}
        {heading ? (
          <View style={styles.texts}>
            <Text variant="headlineSmall" role="heading" style={styles.heading}>
              {heading}
              {accent ? <Text style={[styles.heading, { color: colors.primary }]}>{`\n${accent}`}</Text> : null}
            </Text>
            {intro ? <Text style={[styles.intro, { color: colors.textSecondary }]}>{intro}</Text> : null}
          </View>
        ) : null}
        {children}
      </ScrollView>
      {footer ? <View style={[styles.footer, { borderColor: colors.outlineVariant }]}>{footer}</View> : null}
    </KeyboardAwareView>
  );
}

type MainButtonProps = {
  label: string;
  /** Stands behind the words. */
  icon?: string;
  loading?: boolean;
  disabled?: boolean;
  onPress: () => unknown;
};

/** The one button that a page of a set-up leads to. */
export function MainButton({ label, icon, loading, disabled, onPress }: MainButtonProps) {
  return (
    <Button
      mode="contained"
      size="lg"
      icon={icon}
      iconPosition="end"
      loading={loading}
      disabled={disabled || loading}
      onPress={() => void onPress()}
    >
      {label}
    </Button>
  );
}

export const ContinueButton = ({
  label = 'Continue',
  ...button
}: Partial<MainButtonProps> & { onPress: () => unknown }) => (
  <MainButton label={label} icon="chevron-right" {...button} />
);

const COLUMN = { width: '100%', maxWidth: 560, alignSelf: 'center' } as const;

const styles = StyleSheet.create({
  content: { ...COLUMN, flexGrow: 1, padding: 16, gap: 20 },
  centred: { alignItems: 'center' },
  texts: { gap: 6, alignItems: 'center' },
  heading: { textAlign: 'center', fontWeight: '700' },
  intro: { textAlign: 'center', maxWidth: 420 },
  footer: { ...COLUMN, padding: 16, gap: 8 },
});
