import { type Href, usePathname, useRouter } from 'expo-router';
import { useState } from 'react';
import { Alert } from 'react-native';
import { Appbar } from 'react-native-paper';
import { APP_ROUTES, routeHref } from '@/core/routes/app-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import type { GlyphName } from '@/design/glyph';
import { MenuDivider, MenuItem } from '@/design/menu-item';
import { PageHeader } from '@/design/page-header';
import { DropdownMenu } from '@/design/popup-menu';
import { firstHrefForIntent, type OnboardingMenuVariant } from './draft/onboarding-draft';
import { useOnboardingStore } from './draft/onboarding-store';
import { useReturnToAffiliateAccount } from './use-return-to-affiliate-account';

type OnboardingHeaderProps = {
  title: string;
  noBack?: boolean;
  onBackPress?: () => void;
  variant?: OnboardingMenuVariant;
};

/** The header of every page of a set-up, with the ways out of it. */
export function OnboardingHeader({ title, noBack = false, onBackPress, variant = 'owner' }: OnboardingHeaderProps) {
  return (
    <PageHeader
      title={title}
      noBack={noBack}
      onBackPress={onBackPress}
      hideActions
      actions={[<OnboardingOverflowMenu key="menu" variant={variant} />]}
    />
  );
}

type Question = {
  title: string;
  message: string;
  stay: string;
  go: string;
  onGo: () => unknown;
  isHarmless?: boolean;
};

const ask = ({ title, message, stay, go, onGo, isHarmless }: Question) =>
  Alert.alert(title, message, [
    { text: stay, style: 'cancel' },
    { text: go, style: isHarmless ? 'default' : 'destructive', onPress: () => void onGo() },
  ]);

export const askToSignOut = (logout: () => Promise<void>) =>
  ask({
    title: 'Sign Out',
    message: 'Are you sure you want to sign out?',
    stay: 'Cancel',
    go: 'Sign Out',
    onGo: logout,
  });

type Entry = { title: string; icon: GlyphName; isShown?: boolean; onPress: () => void };

export function OnboardingOverflowMenu({ variant }: { variant: OnboardingMenuVariant }) {
  const router = useRouter();
  const isAtInvitations = usePathname().includes('/invitations');
  const { logout, setSignupIntent, clearSignupIntent } = useLocalAuth();
  const { state, startOver, chooseDifferentSetup } = useOnboardingStore();
  const { isActivatedAffiliate, returnToAffiliateAccount } = useReturnToAffiliateAccount();
  const [isOpen, setIsOpen] = useState(false);
  const close = () => setIsOpen(false);
  const goTo = (href: ReturnType<typeof routeHref>) => router.navigate(href as Href);
  /** The pages beneath still show what was cleared, so nobody may go back to them. */
  const beginAt = (href: string) => {
    if (router.canDismiss()) router.dismissAll();
    router.replace(href as Href);
  };

  const help: Entry = {
    title: 'Get Help',
    icon: 'help-circle-outline',
    onPress: () => goTo(routeHref(APP_ROUTES.onboardingHelp, { variant })),
  };
  const changes: Entry[] = [
    {
      title: 'Back to Affiliate Account',
      icon: 'account-cash-outline',
      isShown: isActivatedAffiliate,
      onPress: () =>
        ask({
          title: 'Back to Affiliate Account',
          message:
            'This will take you back to your affiliate account. Your current onboarding progress for this setup will be cleared. Your affiliate account stays as it is.',
          stay: 'Stay here',
          go: 'Go to Account',
          onGo: returnToAffiliateAccount,
          isHarmless: true,
        }),
    },
    {
      title: 'Choose a Different Setup',
      icon: 'swap-horizontal',
      isShown: variant !== 'chooser' && !isActivatedAffiliate,
      onPress: () =>
        ask({
          title: 'Choose a Different Setup',
          message:
            'This will take you back to choose how you want to use Kelvaro. Your current onboarding progress for this setup will be cleared.',
          stay: 'Keep Current Setup',
          go: 'Choose Again',
          onGo: () => {
            chooseDifferentSetup();
            clearSignupIntent();
            beginAt(APP_ROUTES.onboardingPath);
          },
        }),
    },
    {
      title: 'Start Over',
      icon: 'refresh',
      isShown: variant !== 'chooser' && !(isActivatedAffiliate && variant === 'affiliate'),
      onPress: () =>
        ask({
          title: 'Start Over',
          message:
            "This will clear the details you've entered for this setup. You'll start this setup from the beginning.",
          stay: 'Keep Going',
          go: 'Start Over',
          onGo: () => {
            const { signupIntent } = state;
            startOver();
            if (signupIntent === 'owner' || signupIntent === 'join') setSignupIntent(signupIntent);
            beginAt(firstHrefForIntent(signupIntent));
          },
        }),
    },
  ];
  const invitations: Entry[] = [
    {
      title: 'Pending Invitations',
      icon: 'email-outline',
      isShown: (variant === 'owner' || variant === 'affiliate') && !isAtInvitations,
      onPress: () => goTo(APP_ROUTES.onboardingInvitations),
    },
    {
      title: 'Back to Invitations',
      icon: 'email-outline',
      isShown: variant === 'membership' && !isAtInvitations,
      onPress: () => goTo(APP_ROUTES.membershipInvitations),
    },
  ];
  const account: Entry[] = [
    { title: 'Account & Profile', icon: 'account-outline', onPress: () => goTo(APP_ROUTES.onboardingAccount) },
    { title: 'Sign Out', icon: 'logout', onPress: () => askToSignOut(logout) },
  ];

  const groups = [[help], changes, invitations, account]
    .map((entries) => entries.filter(({ isShown = true }) => isShown))
    .filter((entries) => entries.length > 0);

  return (
    <DropdownMenu
      visible={isOpen}
      onDismiss={close}
      align="right"
      minWidth={240}
      anchor={
        <Appbar.Action
          icon="dots-vertical"
          accessibilityLabel="Onboarding options"
          onPress={() => setIsOpen(true)}
          style={{ margin: 0 }}
        />
      }
    >
      {groups.flatMap((entries, index) => [
        index > 0 && <MenuDivider key={`above ${entries[0]?.title}`} />,
        ...entries.map(({ title, icon, onPress }) => (
          <MenuItem
            key={title}
            title={title}
            icon={icon}
            onPress={() => {
              close();
              onPress();
            }}
          />
        )),
      ])}
    </DropdownMenu>
  );
}
