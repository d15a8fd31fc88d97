/*
 * Plays how people get into the app, by founding a business, answering an invitation or activating
 * an affiliate account, and how they change their names. Where page is an address, the whole app
 * is opened there through openApp, while a component is opened by itself. All of these are changes
 * without a record, so conditionsOf gives each the nine basic conditions and no stories.
 */
import { AffiliateProfile } from '@/affiliate/profile/affiliate-profile';
import type { OwnerOnboardingDraft } from '@/onboarding/draft/onboarding-draft';
import { getOnboardingStore } from '@/onboarding/draft/onboarding-store';
import { ProfilePage } from '@/settings/profile/profile-page';
import type { Write } from './play';

/**
 * Spread into both the business and the address of its store, so that the two agree on country,
 * state and city.
 */
const PLACE = { country: 'NG', state: 'LA', city: 'ikeja' };
/**
 * Goes into the onboarding store in one piece, so that the play can start at org-ready without
 * typing any of it.
 */
const ANSWERS: OwnerOnboardingDraft = {
  organization: {
    ...PLACE,
    name: 'Zainab Textiles',
    slug: 'zainab-textiles',
    currency: 'NGN',
    timezone: 'Africa/Lagos',
  },
  profile: { first_name: 'Zainab', last_name: 'Musa', phone: '+2348031234567' },
  store: {
    name: 'Allen Avenue',
    type: 'retail',
    phone1: '+2348031234567',
    categories: ['fabrics'],
    address: { ...PLACE, street: '12 Allen Avenue' },
  },
};

/** Everybody's way in, and what they say of themselves. */
export const joining: Write[] = [
  {
    name: 'a new business',
    as: 'newcomer',
    page: '/onboarding/owner/org-ready',
    // The app is already open at org-ready when this runs, so the answers reach the draft from
    // outside the page. The store is looked up by the newcomer's id in this run's backend, and
    // reset has to come before the two calls that fill it.
    enter: async ({ backend }) => {
      const newcomer = backend.data.users.find(({ email }) => email === 'newcomer@acme.example');
      const { actions } = getOnboardingStore(newcomer?.id);
      actions.reset();
      actions.setIntent('owner');
      actions.updateOwner(ANSWERS);
    },
    press: ['Create My Business'],
    call: /^POST \/onboarding\/owner\/complete\/$/,
    done: ({ organizations }) => organizations.all().length,
    isChange: true,
  },
  {
    name: 'an invitation is accepted',
    as: 'invited',
    page: '/',
    enter: ({ press }) => press(/Invited you as/),
    press: ['Accept Invitation'],
    call: /^POST \/invitations\/\d+\/accept\/$/,
    done: ({ members }) => members.all().length,
    isChange: true,
  },
  {
    name: 'an invitation is declined',
    as: 'invited',
    page: '/',
    enter: ({ press }) => press(/Invited you as/),
    press: ['Decline', 'Decline'],
    call: /^POST \/invitations\/\d+\/decline\/$/,
    // Only pending invitations count, negated: one gives -1 and none gives 0, a rise of 1.
    done: ({ invitations }) => -invitations.filter(({ status }) => status === 'pending').length,
    isChange: true,
  },
  {
    name: 'an affiliate account',
    as: 'newcomer',
    page: '/onboarding/affiliate/profile',
    enter: async ({ type }) => {
      await type('First name', 'Zainab');
      await type('Last name', 'Musa');
      await type('Phone number', '2025550123');
    },
    press: ['Complete setup'],
    call: /^POST \/affiliate\/activate\/$/,
    // A profile counts only once activated_at is set, so one that exists without it does not hide
    // the write.
    done: ({ referralProfiles }) => referralProfiles.filter(({ activated_at }) => Boolean(activated_at)).length,
    isChange: true,
  },
  {
    name: 'a name',
    as: 'owner',
    page: ProfilePage,
    enter: async ({ press, type }) => {
      await press('Edit profile');
      await press('Full name');
      await type('First name', 'Ada');
    },
    press: ['Save'],
    call: /^PATCH \/users\/\d+\/$/,
    // The name has to be new to the user: had it been Ada before, the result would be 0.
    done: ({ users }) => users.filter(({ first_name }) => first_name === 'Ada').length,
    isChange: true,
  },
  {
    name: 'the name of an affiliate',
    as: 'affiliate',
    page: AffiliateProfile,
    enter: async ({ press, type }) => {
      await press('Edit');
      await type('First name', 'Halimat');
    },
    press: ['Save changes'],
    call: /^PATCH \/users\/\d+\/$/,
    done: ({ users }) => users.filter(({ first_name }) => first_name === 'Halimat').length,
    isChange: true,
  },
];
