import type { ReactNode, RefObject } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Divider, HelperText, Text } from 'react-native-paper';
import { AppSurface } from '@/design/cards/surface';
import { PageGround } from '@/design/page/page-ground';
import { KelvaroMark, KelvaroWordmark } from '@/design/pictures/brand-mark';
import { useTheme } from '@/design/theme/use-theme';
import { chatWithSupport, hasEmail, hasWhatsApp, writeToSupport } from '@/support/contact';
import { TextAction } from './text-link';

type AuthPageProps = {
  /** Stands above everything: the mark, with or without the name. */
  head: ReactNode;
  title?: string;
  intro: ReactNode;
  card: ReactNode;
  footnote?: string;
  scrollViewRef?: RefObject<ScrollView | null>;
};

export function AuthMark({ hasName = false }: { hasName?: boolean }) {
  const { dark, colors } = useTheme();
  const color = colors.onSurface as string;
  return (
    <View style={styles.mark}>
      <KelvaroMark size={64} variant={dark ? 'monochrome' : 'brand'} color={color} />
      {hasName ? <KelvaroWordmark width={100} color={color} /> : null}
    </View>
  );
}

/** The frame of the sign-in pages, with their fields in one card. */
export function AuthPage({ head, title, intro, card, footnote, scrollViewRef }: AuthPageProps) {
  const { colors } = useTheme();
  return (
    <PageGround>
      <ScrollView ref={scrollViewRef} keyboardShouldPersistTaps="handled" contentContainerStyle={styles.page}>
        <View style={styles.head}>
          {head}
          {title ? (
            <Text variant="titleLarge" accessibilityRole="header" style={styles.title}>
              {title}
            </Text>
          ) : null}
          <Text variant="bodyMedium" style={[styles.centred, styles.intro, { color: colors.onSurfaceVariant }]}>
            {intro}
          </Text>
        </View>
        <AppSurface elevated padding={20} style={styles.card}>
          {card}
        </AppSurface>
        <Help />
        {footnote ? (
          <View style={styles.foot}>
            <Divider />
            <Text variant="bodySmall" style={[styles.centred, { color: colors.onSurfaceVariant }]}>
              {footnote}
            </Text>
          </View>
        ) : null}
      </ScrollView>
    </PageGround>
  );
}

/** Links to support, for users who can't sign in. */
function Help() {
  const { colors } = useTheme();
  if (!hasEmail && !hasWhatsApp) return null;
  return (
    <View style={styles.help}>
      <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
        Need help?
      </Text>
      {hasEmail ? <TextAction label="Email Support" onPress={() => void writeToSupport()} /> : null}
      {hasWhatsApp ? (
        <TextAction
          label="WhatsApp"
          onPress={() => void chatWithSupport('Hi Kelvaro support, I need help signing in.')}
        />
      ) : null}
    </View>
  );
}

/** A message about the whole form. Fields show their own errors. */
export function AuthMessage({ text, isError = true }: { text: string; isError?: boolean }) {
  if (!text) return null;
  return (
    <HelperText type={isError ? 'error' : 'info'} visible style={styles.centred} accessibilityLiveRegion="polite">
      {text}
    </HelperText>
  );
}

const styles = StyleSheet.create({
  page: {
    padding: 16,
    // Not centred, so that an error message moves nothing above it.
    paddingTop: 40,
    gap: 20,
    width: '100%',
    maxWidth: 480,
    alignSelf: 'center',
  },
  head: { alignItems: 'center', gap: 8 },
  mark: { alignItems: 'center', gap: 10, marginBottom: 8 },
  intro: { maxWidth: 300 },
  title: { textAlign: 'center', fontWeight: '700' },
  card: { gap: 16 },
  help: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'center',
    columnGap: 12,
    // Takes back the links' padding for fingers.
    marginVertical: -10,
  },
  foot: { gap: 12 },
  centred: { textAlign: 'center' },
});
