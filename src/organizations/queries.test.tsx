import { waitFor } from '@testing-library/react-native';
import { Text } from 'react-native';
import { openPage } from '@/testing/open-page';
import {
  useCancelOrgInvitation,
  useCreateOrgInvitation,
  useCreateOrgResponsibility,
  useCreateOrgRole,
  useDeleteOrgRole,
  useDeleteReceiptTemplate,
  useMembershipDelete,
  useOrganizationSave,
  useOrganizationSettings,
  useOrganizationSettingsSave,
  useOrganizations,
  useOrgInvitations,
  useOrgMembers,
  useOrgResponsibilities,
  useOrgRoles,
  useReceiptTemplates,
  useSetRolePermissions,
  useUpdateOrgRole,
} from './queries';
import { useOrg } from './use-org';

function Business() {
  const { orgId, stores } = useOrg();
  useOrganizations();
  useOrganizationSettings(orgId);
  useOrgResponsibilities(orgId);
  const roles = useOrgRoles(orgId).data ?? [];
  const members = useOrgMembers(orgId).data ?? [];
  const invitations = useOrgInvitations(orgId).data ?? [];
  const templates = useReceiptTemplates(orgId).data ?? [];

  const saveOrganization = useOrganizationSave();
  const saveSettings = useOrganizationSettingsSave(orgId);
  const createResponsibility = useCreateOrgResponsibility(orgId);
  const createRole = useCreateOrgRole(orgId);
  const renameRole = useUpdateOrgRole(orgId);
  const allow = useSetRolePermissions(orgId);
  const deleteRole = useDeleteOrgRole(orgId);
  const invite = useCreateOrgInvitation(orgId);
  const cancelInvitation = useCancelOrgInvitation(orgId);
  const removeMember = useMembershipDelete(orgId);
  const deleteTemplate = useDeleteReceiptTemplate(orgId);

  const employee = roles.find(({ name }) => name === 'employee')?.id ?? 0;
  const ownRole = roles.at(-1)?.id ?? 0;
  const changes = {
    'save organization': () => saveOrganization.mutate({ id: orgId, name: 'Acme & Sons' }),
    'save settings': () => saveSettings.mutate({ require_expense_approval: false }),
    'create responsibility': () => createResponsibility.mutate({ name: 'Lock up', description: '' }),
    'create role': () => createRole.mutate({ name: 'Night clerk' }),
    'rename role': () => renameRole.mutate({ roleId: ownRole, name: 'Day clerk' }),
    'allow role': () => allow.mutate({ roleId: ownRole, permissions: ['store.view'] }),
    'delete role': () => deleteRole.mutate(ownRole),
    invite: () =>
      invite.mutate({
        email: 'new@acme.example',
        role_id: employee,
        stores: stores.map(({ id }) => id),
        note: '',
        responsibility_ids: [],
      }),
    'cancel invitation': () => cancelInvitation.mutate(invitations[0]?.id ?? 0),
    'remove member': () =>
      removeMember.mutate({ id: members.find(({ role }) => role === 'employee')?.membership_id ?? 0 }),
    'delete template': () => deleteTemplate.mutate({ templateId: templates[0]?.id ?? 0 }),
  };
  return Object.entries(changes).map(([title, change]) => (
    <Text key={title} onPress={change}>
      {title}
    </Text>
  ));
}

test('a change reloads the data that it affects', async () => {
  const { asked, press } = await openPage(Business, { as: 'owner' });
  await waitFor(() => expect(asked()).toContain('GET /organizations/11/receipt-templates/'));

  for (const [change, ...touched] of [
    ['save organization', '/organizations/', '/users/me/'],
    ['save settings', '/organizations/11/settings/'],
    ['create responsibility', '/organizations/11/responsibilities/'],
    ['create role', '/organizations/11/roles/'],
    ['rename role', '/organizations/11/roles/'],
    ['allow role', '/organizations/11/roles/'],
    ['delete role', '/organizations/11/roles/'],
    ['invite', '/organizations/11/invitations/'],
    ['cancel invitation', '/organizations/11/invitations/'],
    ['remove member', '/organizations/11/members/'],
    ['delete template', '/organizations/11/receipt-templates/'],
  ] as const) {
    const before = asked().length;
    await press(change);
    for (const path of touched) await waitFor(() => expect(asked().slice(before)).toContain(`GET ${path}`));
  }
});
