import { FeatherGlyph } from '@/design/pictures/glyph';
import { homeTabs } from '@/pages/area-tabs';

/** The tabs of users who are no active member of an organization. */
export const MembershipTabsLayout = homeTabs(
  {
    name: 'invitations',
    title: 'Invitations',
    icon: ({ color }) => <FeatherGlyph name="inbox" size={20} color={color} />,
  },
  { name: 'help', title: 'Help', icon: ({ color }) => <FeatherGlyph name="help-circle" size={20} color={color} /> },
  { name: 'profile', title: 'Profile', icon: ({ color }) => <FeatherGlyph name="user" size={20} color={color} /> },
);
