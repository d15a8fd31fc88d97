import { type ReactNode, type RefObject, useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { Text } from 'react-native-paper';
import { leavePage } from '@/core/routes/leave-page';
import { AppButton } from '@/design/buttons/button';
import { PageFooter } from '@/design/page/page-footer';
import { PageGround } from '@/design/page/page-ground';
import { useTheme } from '@/design/theme/use-theme';
import { AppForm, type AppFormState } from '@/forms/use-app-form';
import type { OnboardingMenuVariant } from './draft/onboarding-draft';
import { OnboardingHeader } from './onboarding-header';

type SetupPageProps = {
  title: string;
  noBack?: boolean;
  /** Opens the previous page by default. */
  onBackPress?: () => void;
  variant?: OnboardingMenuVariant;
  picture?: ReactNode;
  heading?: string;
  /** The second line of the heading, in the primary colour. */
  accent?: string;
  intro?: string;
  children?: ReactNode;
  /** The result of `useSaveForm`, if the children are form fields. */
  form?: {
    form: Pick<AppFormState<object>, 'formProps'>;
    scrollRef: RefObject<ScrollView | null>;
    submit: () => Promise<unknown>;
  };
  /** The main buttons. A form has "Continue" by default. */
  footer?: ReactNode;
  scrollRef?: RefObject<ScrollView | null>;
};

/** On lower pages, for example above an open keyboard, the picture is hidden. */
const MIN_HEIGHT_FOR_PICTURE = 400;

/** A page of the onboarding: a picture, a heading, the fields, and the main button. */
export function SetupPage(props: SetupPageProps) {
  const { title, noBack, onBackPress = leavePage, variant = 'owner', form } = props;
  const { picture, heading, accent, intro, children } = props;
  const scrollRef = props.scrollRef ?? form?.scrollRef;
  const footer = props.footer ?? (form ? <ContinueButton onPress={form.submit} /> : null);
  const { colors } = useTheme();
  const [hasRoom, setHasRoom] = useState(true);
  const { fontScale, width } = useWindowDimensions();
  return (
    <PageGround>
      <OnboardingHeader title={title} noBack={noBack} onBackPress={onBackPress} variant={variant} />
      <ScrollView
        ref={scrollRef}
        onLayout={({ nativeEvent }) => setHasRoom(nativeEvent.layout.height >= MIN_HEIGHT_FOR_PICTURE)}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.content}
      >
        {picture && hasRoom ? <View style={styles.centred}>{picture}</View> : null}
        {heading ? (
          <View style={styles.texts}>
            <Text variant="headlineSmall" role="heading" style={styles.heading}>
              {/* With large letters or on a narrow phone, a fixed line break would leave short lines. */}
              {fontScale > 1 || width < 360 ? heading.replace('\n', ' ') : heading}
              {accent ? (
                <Text variant="headlineSmall" style={[styles.heading, { color: colors.primary }]}>{`\n${accent}`}</Text>
              ) : null}
            </Text>
            {intro ? (
              <Text variant="bodyMedium" style={[styles.intro, { color: colors.onSurfaceVariant }]}>
                {intro}
              </Text>
            ) : null}
          </View>
        ) : null}
        {form ? <AppForm {...form.form.formProps}>{children}</AppForm> : children}
      </ScrollView>
      {footer ? <PageFooter>{footer}</PageFooter> : null}
    </PageGround>
  );
}

type MainButtonProps = {
  label: string;
  /** Shown after the label. */
  icon?: string;
  loading?: boolean;
  disabled?: boolean;
  onPress: () => unknown;
};

export function MainButton({ label, icon, loading, disabled, onPress }: MainButtonProps) {
  return (
    <AppButton
      mode="contained"
      size="lg"
      icon={icon}
      iconPosition="right"
      loading={loading}
      disabled={disabled || loading}
      onPress={() => void onPress()}
    >
      {label}
    </AppButton>
  );
}

export const ContinueButton = ({
  label = 'Continue',
  ...button
}: Partial<MainButtonProps> & { onPress: () => unknown }) => (
  <MainButton label={label} icon="chevron-right" {...button} />
);

const styles = StyleSheet.create({
  content: { flexGrow: 1, padding: 16, gap: 20 },
  centred: { alignItems: 'center' },
  texts: { gap: 6, alignItems: 'center' },
  heading: { textAlign: 'center', fontWeight: '700' },
  intro: { textAlign: 'center', maxWidth: 420 },
});
