import { type Href, usePathname, useRouter } from 'expo-router';
import { useState } from 'react';
import { confirm, type Question } from '@/core/alerts/confirm';
import { APP_ROUTES, routeHref } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { worksInBusiness } from '@/core/routes/start-up-routing';
import { useLocalAuth } from '@/core/session/auth-context';
import { DropdownMenu } from '@/design/menus/dropdown-menu';
import { MenuDivider, MenuItem } from '@/design/menus/menu-item';
import { HeaderIcon } from '@/design/page/header-icon';
import { PageHeader } from '@/design/page/page-header';
import type { GlyphName } from '@/design/pictures/glyph';
import { useAskToSignOut } from '@/settings/ask-to-sign-out';
import { firstHrefForIntent, type OnboardingMenuVariant } from './draft/onboarding-draft';
import { useOnboardingStore } from './draft/onboarding-store';
import { useReturnToAffiliateAccount } from './use-return-to-affiliate-account';

type OnboardingHeaderProps = {
  title: string;
  noBack?: boolean;
  onBackPress?: () => void;
  variant?: OnboardingMenuVariant;
};

/** The header of every onboarding page. Its menu offers help, other set-ups and signing out. */
export function OnboardingHeader({ title, noBack = false, onBackPress, variant = 'owner' }: OnboardingHeaderProps) {
  const { user } = useLocalAuth();
  return (
    <PageHeader
      title={title}
      noBack={noBack}
      onBackPress={onBackPress}
      hideActions
      actions={[!worksInBusiness(user) && <OnboardingOverflowMenu key="menu" variant={variant} />]}
    />
  );
}

type Entry = {
  title: string;
  icon: GlyphName;
  isShown?: boolean;
  /** Asked before `onPress`, with the entry's title. */
  question?: Omit<Question, 'title'>;
  onPress: () => void;
};

function OnboardingOverflowMenu({ variant }: { variant: OnboardingMenuVariant }) {
  const router = useRouter();
  const isAtInvitations = usePathname().includes('/invitations');
  const askToSignOut = useAskToSignOut();
  const { setSignupIntent, clearSignupIntent } = useLocalAuth();
  const { state, startOver, chooseDifferentSetup } = useOnboardingStore();
  const { isActivatedAffiliate, returnToAffiliateAccount } = useReturnToAffiliateAccount();
  const [isOpen, setIsOpen] = useState(false);
  /** Also closes the pages below, which still show the answers that were cleared. */
  const restartAt = (href: Href) => {
    if (router.canDismiss()) router.dismissAll();
    router.replace(href);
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
      question: {
        message:
          'This will take you back to your affiliate account. Your current onboarding progress for this setup will be cleared. Your affiliate account stays as it is.',
        cancelLabel: 'Stay here',
        confirmLabel: 'Go to Account',
      },
      onPress: returnToAffiliateAccount,
    },
    {
      title: 'Choose a Different Setup',
      icon: 'swap-horizontal',
      isShown: variant !== 'chooser' && !isActivatedAffiliate,
      question: {
        message:
          'This will take you back to choose how you want to use Kelvaro. Your current onboarding progress for this setup will be cleared.',
        cancelLabel: 'Keep Current Setup',
        confirmLabel: 'Choose Again',
        destructive: true,
      },
      onPress: () => {
        chooseDifferentSetup();
        clearSignupIntent();
        restartAt(APP_ROUTES.onboardingPath);
      },
    },
    {
      title: 'Start Over',
      icon: 'refresh',
      isShown: variant !== 'chooser' && !(isActivatedAffiliate && variant === 'affiliate'),
      question: {
        message:
          "This will clear the details you've entered for this setup. You'll start this setup from the beginning.",
        cancelLabel: 'Keep Going',
        confirmLabel: 'Start Over',
        destructive: true,
      },
      onPress: () => {
        const { signupIntent } = state;
        startOver();
        if (signupIntent === 'owner' || signupIntent === 'join') setSignupIntent(signupIntent);
        restartAt(firstHrefForIntent(signupIntent));
      },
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
    {
      title: 'Account & Profile',
      icon: 'account-outline',
      onPress: () => goTo(APP_ROUTES.onboardingAccount),
    },
    { title: 'Sign Out', icon: 'logout', onPress: () => void askToSignOut() },
  ];

  const choose = async ({ title, question, onPress }: Entry) => {
    setIsOpen(false);
    if (!question || (await confirm({ title, ...question }))) onPress();
  };

  const groups = [[help], changes, invitations, account]
    .map((entries) => entries.filter(({ isShown = true }) => isShown))
    .filter((entries) => entries.length > 0);

  return (
    <DropdownMenu
      visible={isOpen}
      onDismiss={() => setIsOpen(false)}
      align="right"
      minWidth={240}
      anchor={<HeaderIcon icon="dots-vertical" label="Onboarding options" onPress={() => setIsOpen(true)} />}
    >
      {groups.flatMap((entries, index) => [
        index > 0 && <MenuDivider key={`above ${entries[0]?.title}`} />,
        ...entries.map((entry) => (
          <MenuItem key={entry.title} title={entry.title} icon={entry.icon} onPress={() => void choose(entry)} />
        )),
      ])}
    </DropdownMenu>
  );
}
