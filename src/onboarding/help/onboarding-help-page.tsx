import { useLocalSearchParams } from 'expo-router';
import { Alert } from 'react-native';
import { Text } from 'react-native-paper';
import { AppButton } from '@/design/button';
import { ListRow } from '@/design/list-row';
import { ListSection } from '@/design/list-section';
import { AppSurface } from '@/design/surface';
import { useTheme } from '@/design/theme/use-theme';
import { links } from '@/device/links';
import { settings } from '@/device/settings';
import type { OnboardingMenuVariant } from '../draft/onboarding-draft';
import { SetupPage } from '../setup-page';
import { ONBOARDING_HELP_COPY } from './help-copy';

async function openOrTell(url: string, refusal: string) {
  if (await links.canOpen(url).catch(() => false)) await links.open(url);
  else Alert.alert('Not available', refusal);
}

type OnboardingHelpPageProps = { variant?: OnboardingMenuVariant; noBack?: boolean };

export function OnboardingHelpPage({ variant = 'membership', noBack }: OnboardingHelpPageProps) {
  const { colors } = useTheme();
  const { title, body, whatsapp, questions } = ONBOARDING_HELP_COPY[variant === 'chooser' ? 'owner' : variant];
  const { supportEmail, supportWhatsApp, whatsAppChatUrl } = settings;

  const writeMail = () => openOrTell(`mailto:${supportEmail}`, 'No email app is available on this device.');
  const openChat = () =>
    openOrTell(
      `${whatsAppChatUrl}/${supportWhatsApp}?text=${encodeURIComponent(whatsapp)}`,
      'Unable to open WhatsApp on this device.',
    );

  return (
    <SetupPage title="Help" noBack={noBack} variant={variant}>
      <AppSurface gap={12}>
        <Text variant="titleMedium" role="heading">
          {title}
        </Text>
        <Text variant="bodyMedium" style={{ color: colors.textSecondary }}>
          {body}
        </Text>
        <AppButton mode="outlined" icon="email-outline" onPress={() => void writeMail()}>
          Email Support
        </AppButton>
        <AppButton mode="outlined" icon="whatsapp" variant="success" onPress={() => void openChat()}>
          WhatsApp Support
        </AppButton>
      </AppSurface>
      <ListSection title="COMMON QUESTIONS">
        {questions.map((question, index) => (
          <ListRow key={question.title} {...question} last={index === questions.length - 1} />
        ))}
      </ListSection>
    </SetupPage>
  );
}

const VARIANTS: OnboardingMenuVariant[] = ['affiliate', 'membership', 'owner', 'chooser'];

export function OnboardingHelpScreen() {
  const { variant } = useLocalSearchParams<{ variant?: string }>();
  return <OnboardingHelpPage variant={VARIANTS.find((known) => known === variant) ?? 'owner'} />;
}

export const MembershipHelpScreen = () => <OnboardingHelpPage variant="membership" noBack />;
