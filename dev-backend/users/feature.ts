/*
 * Serves the signed-in user’s own account: reading it, editing the profile, choosing where they
 * work and saving why they joined. Each route answers with the full record from authUser, so a
 * client can replace its copy after any change. Both switch routes go through switchTo, which
 * checks the membership before it saves the new place.
 */
import { z } from 'zod';
import type { AuthUser } from '@/records/user';
import { requireStanding } from '../core/access';
import { filled, form, json, part, phone } from '../core/body';
import type { Data } from '../core/data';
import type { Feature } from '../core/feature';
import { denied } from '../core/refusal';
import { get, patch, post } from '../core/route';
import { saveFile } from '../media/files';
import { authUser, currentMembership } from './records';
import type { UserRow } from './rows';

/**
 * Without an organization id the current one is kept, which is how a change of store alone works.
 * Everything is checked before the update, so a refused switch leaves the user where they were.
 */
function switchTo(
  data: Data,
  user: UserRow,
  organizationId: number | undefined,
  storeId: number | undefined,
): AuthUser {
  const organization = data.organizations.get(organizationId ?? currentMembership(data, user)?.organization);
  if (!organization) throw denied();
  const standing = requireStanding(data, user.id, organization);
  // A store counts as the member’s own just if their standing in the target organization includes
  // it.
  const isOwn = storeId !== undefined && standing.stores.includes(storeId);
  // A switch of organization may still name a store of the old one.
  const isLeft = organizationId !== undefined && data.stores.get(storeId)?.organization !== organization.id;
  // Moving from organization A to B with a store of A is accepted and lands in the first store of
  // B. Naming a store of B where the member doesn’t work is refused, and so is a foreign store
  // when no organization was given.
  if (storeId !== undefined && !isOwn && !isLeft) throw denied();
  data.users.update(user.id, {
    organization: organization.id,
    store: isOwn ? storeId : (standing.stores[0] ?? null),
  });
  // The row passed in is read again here, which relies on the update having changed that same
  // object.
  return authUser(data, user);
}

/**
 * Spread into each route here, so that they all share one access rule.
 */
const own = { access: 'user', anyOrganization: true } as const;
/**
 * Optional in both switches: without it, the first store of the member is chosen, or null if there
 * is none.
 */
const id = part.number.optional();

export const users: Feature = {
  collections: { users: 1_001 },
  ids: { account: { of: 'users', user: ({ id }) => id } },
  routes: [
    get('/users/me/', own, ({ data, user }) => authUser(data, user)),

    patch(
      '/users/:accountId/',
      {
        ...own,
        body: form({
          first_name: filled.optional(),
          last_name: z.string().optional(),
          display_name: filled.optional(),
          phone: phone.optional(),
          address: part
            .json(
              z
                .strictObject({ country: z.string(), state: z.string(), city: z.string(), street: z.string() })
                .partial(),
            )
            .optional(),
          photo: part.file.optional(),
        }),
      },
      async ({ data, user, body: { photo, ...changes } }) => {
        // Fields left out of the form are not part of the changes. The photo is kept apart because
        // it arrives as a file, while the row stores what saveFile returns for it.
        data.users.update(user.id, changes);
        if (photo) data.users.update(user.id, { photo: await saveFile(data, 'photos', photo) });
        return authUser(data, user);
      },
    ),

    post(
      '/users/set_current_org/',
      { ...own, body: form({ org_id: part.number, store_id: id }) },
      ({ data, user, body }) => switchTo(data, user, body.org_id, body.store_id),
    ),

    post('/users/set_current_store/', { ...own, body: form({ store_id: id }) }, ({ data, user, body }) =>
      switchTo(data, user, undefined, body.store_id),
    ),

    post(
      '/users/onboarding-intent/',
      { ...own, body: json({ onboarding_intent: z.enum(['owner', 'join', 'affiliate']).nullable() }) },
      ({ data, user, body }) => authUser(data, data.users.update(user.id, body)),
    ),
  ],
};
