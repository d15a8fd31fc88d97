/*
 * Describes this folder to the backend as a single object. It names the collections, tells how an
 * id in a route leads to a row and to the organization or store that owns it, joins the route
 * lists into one, and hands over the function that ends memberships when time passes.
 */
import type { Feature } from '../core/feature';
import { invitationRoutes } from './invitations';
import { memberRoutes } from './members';
import { receiptTemplateRoutes } from './receipt-templates';
import { endDueMemberships } from './remove';
import { roleRoutes } from './roles';
import { organizationRoutes } from './routes';

export const organizations: Feature = {
  collections: {
    organizations: 11,
    members: 2_001,
    memberProfiles: 'any',
    storeMembers: 3_001,
    employmentEvents: 'any',
    roles: 4_001,
    responsibilities: 5_001,
    invitations: 6_001,
    receiptTemplates: 7_001,
    activities: 200_001,
  },
  ids: {
    organization: { of: 'organizations', organization: ({ id }) => id },
    member: { of: 'members', organization: ({ organization }) => organization },
    memberProfile: {
      of: 'memberProfiles',
      // The organization is reached through the membership row, and is undefined if that row is
      // gone.
      organization: ({ membership }, data) => data.members.get(membership)?.organization,
    },
    storeMember: { of: 'storeMembers', store: ({ store }) => store },
    role: { of: 'roles', organization: ({ organization }) => organization },
    invitation: { of: 'invitations', organization: ({ organization }) => organization },
    template: { of: 'receiptTemplates', organization: ({ organization }) => organization },
  },
  routes: [...organizationRoutes, ...memberRoutes, ...roleRoutes, ...invitationRoutes, ...receiptTemplateRoutes],
  passTime: endDueMemberships,
};
