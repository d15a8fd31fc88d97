import type { IonGlyphName } from '@/design/pictures/glyph';
import type { OnboardingMenuVariant } from '../draft/onboarding-draft';

type HelpCopy = {
  title: string;
  body: string;
  /** The first message of a chat with support. */
  whatsapp: string;
  questions: { icon: IonGlyphName; title: string; description: string }[];
};

export const ONBOARDING_HELP_COPY: Record<Exclude<OnboardingMenuVariant, 'chooser'>, HelpCopy> = {
  owner: {
    title: 'Need help setting up your business?',
    body: 'You can go back to any step and change it. Nothing is stored with Kelvaro until you confirm on the final review screen.',
    whatsapp: 'Hi Kelvaro support, I need help setting up my organization.',
    questions: [
      {
        icon: 'storefront-outline',
        title: 'When is my business created?',
        description:
          'After you have reviewed your organization, your profile and your first store, and tapped "Create My Business".',
      },
      {
        icon: 'refresh-outline',
        title: 'Can I start over?',
        description:
          'Yes. Start Over clears this setup, and Choose a Different Setup lets you pick another path. If you are an affiliate already, Back to Affiliate Account leaves without creating a business.',
      },
      {
        icon: 'mail-outline',
        title: 'I was also invited to a business',
        description: 'Open Pending Invitations in the menu to join that organization instead.',
      },
      {
        icon: 'people-outline',
        title: 'I already have an affiliate account',
        description:
          'Back to Affiliate Account in the menu returns to it. Your affiliate account stays as it is, and no business is created until you finish this setup.',
      },
    ],
  },
  affiliate: {
    title: 'Need help joining Refer & Earn?',
    body: 'You can earn without a business of your own. To create or join an organization instead, choose a different setup in the menu.',
    whatsapp: 'Hi Kelvaro support, I need help with affiliate onboarding.',
    questions: [
      {
        icon: 'cash-outline',
        title: 'Do I need a business first?',
        description: 'No. This setup is for earning with Kelvaro. You can create a business later.',
      },
      {
        icon: 'link-outline',
        title: 'I have a referral code',
        description: 'Enter it on the first affiliate screen. A code that is not valid is refused and not attached.',
      },
      {
        icon: 'help-buoy-outline',
        title: 'I chose this by mistake',
        description: 'Tap Choose a Different Setup in the menu to create or join an organization.',
      },
    ],
  },
  membership: {
    title: 'Need help joining an organization?',
    body: "An organization's owner or admin sends invitations to the email address of your account.",
    whatsapp: 'Hi Kelvaro support, I need help joining an organization.',
    questions: [
      {
        icon: 'mail-outline',
        title: 'I cannot see an invite',
        description:
          "Ask the organization's owner to invite the exact email address of this account, or contact support.",
      },
      {
        icon: 'business-outline',
        title: 'Can I join without an invite?',
        description: 'Not for now. Access to a workspace starts from an email invitation.',
      },
      {
        icon: 'shield-checkmark-outline',
        title: 'What happens after I accept?',
        description: "You enter the organization's workspace with the role and the stores that the admin gave you.",
      },
      {
        icon: 'people-outline',
        title: 'I already have an affiliate account',
        description:
          'Back to Affiliate Account in the menu returns to it without joining. Your affiliate account stays as it is.',
      },
    ],
  },
};
