import { z } from 'zod';
import { filled, json } from '../core/body';
import type { Data } from '../core/data';
import { allPermissions, permissionCatalog } from '../core/permissions';
import { invalid, refusal } from '../core/refusal';
import { created, del, get, patch, post, put } from '../core/route';
import { logActivity } from './activities';
import { roleRecord } from './records';

function requireFreeName(data: Data, organization: number, name: string, except?: number): void {
  const taken = data.roles.find(
    (row) => row.organization === organization && row.id !== except && row.name.toLowerCase() === name.toLowerCase(),
  );
  if (taken) throw invalid({ name: 'There is already a role with this name.' });
}

const named = json({ name: filled });

export const roleRoutes = [
  get('/organizations/:organizationId/roles/', { access: 'organization.role.view' }, ({ data, organization }) =>
    data.roles.filter((row) => row.organization === organization.id).map((row) => roleRecord(data, row)),
  ),

  get('/organizations/:organizationId/roles/catalog/', { access: 'organization.role.view' }, () => permissionCatalog),

  post('/organizations/:organizationId/roles/', { access: 'organization.role.manage', body: named }, (call) => {
    const { data, organization, body } = call;
    requireFreeName(data, organization.id, body.name);
    const role = data.roles.insert({
      organization: organization.id,
      name: body.name,
      permissions: [],
      locked: false,
      is_seeded: false,
    });
    logActivity(call, 'create', `Created the role ${role.name}`);
    return created(roleRecord(data, role));
  }),

  patch(
    '/organizations/:organizationId/roles/:roleId/',
    { access: 'organization.role.manage', body: named },
    (call) => {
      const { data, organization, role, body } = call;
      if (role.is_seeded) throw refusal(400, 'A built-in role keeps its name.');
      requireFreeName(data, organization.id, body.name, role.id);
      return roleRecord(data, data.roles.update(role.id, body));
    },
  ),

  del('/organizations/:organizationId/roles/:roleId/', { access: 'organization.role.manage' }, (call) => {
    const { data, role } = call;
    if (role.is_seeded) throw refusal(400, 'A built-in role can’t be deleted.');
    if (roleRecord(data, role).member_count) throw refusal(400, 'Give its members another role first.');
    // The row stays, because old invitations and former members still show the role's name.
    data.roles.update(role.id, { organization: 0 });
    logActivity(call, 'delete', `Deleted the role ${role.name}`);
  }),

  put(
    '/organizations/:organizationId/roles/:roleId/permissions/',
    { access: 'organization.role.manage', body: json({ permissions: z.array(z.string()) }) },
    (call) => {
      const { data, role, body } = call;
      if (role.locked) throw refusal(400, 'The owner always has full access.');
      const unknown = body.permissions.find((key) => !allPermissions.includes(key));
      if (unknown) throw invalid({ permissions: `There is no permission ${unknown}.` });
      data.roles.update(role.id, { permissions: [...new Set(body.permissions)] });
      logActivity(call, 'update', `Changed what the role ${role.name} may do`);
    },
  ),
];
