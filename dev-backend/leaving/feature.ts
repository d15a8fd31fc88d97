/*
 * Joins resignations and partner exits into one feature with their routes and seed data. A
 * member's own resignation is matched by the user behind the membership, the other rows by their
 * organization.
 */
import type { Feature } from '../core/feature';
import { partnerExitRoutes } from './partner-exits';
import { resignationRoutes } from './resignations';
import { seedLeaving } from './seed';

export const leaving: Feature = {
  collections: { resignations: 'any', partnerExits: 'any' },
  ids: {
    resignation: { of: 'resignations', organization: ({ organization }) => organization },
    ownResignation: { of: 'resignations', user: ({ membership }, data) => data.members.get(membership)?.user },
    partnerExit: { of: 'partnerExits', organization: ({ organization }) => organization },
  },
  routes: [...resignationRoutes, ...partnerExitRoutes],
  seed: seedLeaving,
};
