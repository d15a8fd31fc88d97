import { Text } from 'react-native-paper';
import { dayOf } from '@/core/formats/calendar-day';
import { capitalizeStr } from '@/core/formats/text';
import { AppSurface } from '@/design/cards/surface';
import { TextLines } from '@/design/texts/text-lines';
import { DateField } from '@/forms/date-field';
import { SelectInput } from '@/forms/select-input';
import { roleCapabilities } from '@/organizations/members/role-capabilities';
import { useOrgRoles } from '@/organizations/queries';
import { FormSheet } from '@/pages/form-sheet';
import { useSaveForm } from '@/pages/use-save-form';
import type { OrganizationMember } from '@/records/organization';
import { assignableEmployeeFamilyRoles, needsExplicitStoreAssignment } from '../governance-rules';
import type { MemberMutationTarget } from '../member-identifiers';
import { useAssignment, type useMemberRemoval } from './queries';
import { StoresField } from './stores-field';

interface SheetProps {
  visible: boolean;
  onClose: () => void;
}

interface AssignmentProps extends SheetProps {
  target: MemberMutationTarget;
  member: OrganizationMember;
  memberRole: string;
  /** Called with the member's new stores, if they were changed. */
  onSaved: (stores?: number[]) => void;
}

const FAILED = { title: 'Error', message: 'Unknown error' };

const storesOf = ({ assigned_stores }: OrganizationMember) => (assigned_stores ?? []).map(({ id }) => id);

/** Changes a member's role, and their stores if the new role needs them. */
export function RoleSheet({ target, member, memberRole, onSaved, ...sheet }: AssignmentProps) {
  const change = useAssignment(target);
  const roles = useOrgRoles(target.orgId);
  const offered = assignableEmployeeFamilyRoles(roles.data ?? []).map(({ name }) => name);
  const current = [memberRole, 'employee'].find((name) => offered.includes(name)) ?? offered[0] ?? memberRole;

  const saving = useSaveForm({
    start: { role: current, stores: storesOf(member) },
    save: async ({ role, stores: chosenStores }) => {
      const stores = needsExplicitStoreAssignment(role) ? chosenStores : undefined;
      const newRole = role === memberRole ? undefined : role;
      await change.mutateAsync({ role: newRole, stores });
      return stores;
    },
    onSaved,
    failed: FAILED,
  });
  const role = saving.f.raw<string>('role', {
    validate: (name) => {
      if (!name) return 'Select a role to continue.';
      return name !== memberRole || needsExplicitStoreAssignment(name) || 'Select a different role to continue.';
    },
  });
  const chosen = role.value.toLowerCase() || 'employee';

  return (
    <FormSheet {...sheet} title="Assign role" form={saving} action={{ label: 'Update' }}>
      <SelectInput
        label="Role"
        border
        placeholder="Select role"
        options={offered.map((name) => ({ value: name, label: capitalizeStr(name) }))}
        query={roles}
        value={role.value || null}
        onChange={role.onChange}
        error={role.error}
        errorMessage={role.errorMessage}
      />
      <Capabilities role={chosen} />
      {needsExplicitStoreAssignment(chosen) ? (
        <StoresField
          f={saving.f}
          orgId={target.orgId}
          role={chosen}
          hint="Admins can be assigned one or many stores."
        />
      ) : (
        <Text variant="bodyMedium">Changing this role does not require a new store selection.</Text>
      )}
    </FormSheet>
  );
}

function Capabilities({ role }: { role: string }) {
  const lines = roleCapabilities[role];
  if (!lines) return null;
  return (
    <AppSurface gap={4}>
      <Text variant="titleSmall">{`Capabilities of ${capitalizeStr(role)}`}</Text>
      <TextLines lines={lines.map((line) => `• ${line}`)} />
    </AppSurface>
  );
}

/** Changes a member's stores. */
export function StoresSheet({ target, member, memberRole, onSaved, ...sheet }: AssignmentProps) {
  const transfer = useAssignment(target);
  const saving = useSaveForm({
    start: { stores: storesOf(member) },
    save: async ({ stores }) => {
      await transfer.mutateAsync({ stores });
      return stores;
    },
    onSaved,
    failed: FAILED,
  });
  return (
    <FormSheet {...sheet} title="Assign stores" form={saving} action={{ label: 'Save' }}>
      <Text variant="bodyMedium">Select the stores this member can access</Text>
      <StoresField
        f={saving.f}
        orgId={target.orgId}
        role={memberRole}
        hint="This role can be assigned one or many stores."
      />
    </FormSheet>
  );
}

interface RemovalSheetProps extends SheetProps {
  name: string;
  removal: ReturnType<typeof useMemberRemoval>;
  onRemoved: () => void;
}

/** Removes a member from the organization, at once or on a later day. */
export function RemovalSheet({ name, removal, onRemoved, ...sheet }: RemovalSheetProps) {
  const saving = useSaveForm({
    start: { effective_last_day: '' },
    save: ({ effective_last_day }) => removal.mutateAsync(effective_last_day.trim()),
    onSaved: () => {
      sheet.onClose();
      onRemoved();
    },
    failed: { title: 'Remove member', message: 'Unable to remove this member.' },
  });
  const isScheduled = saving.form.values.effective_last_day.trim() !== '';
  return (
    <FormSheet
      {...sheet}
      title="Remove member"
      form={saving}
      action={{ label: isScheduled ? 'Schedule removal' : 'Remove now', variant: 'error' }}
    >
      <Text variant="bodyMedium">
        {`Remove ${name} from this organization? Leave the last day blank to end access immediately, or set a later effective date.`}
      </Text>
      <DateField
        earliest={dayOf(new Date())}
        helperText="YYYY-MM-DD or blank for immediate"
        {...saving.f.day('effective_last_day', { label: 'Effective last day (optional)' })}
      />
      <Text variant="bodyMedium">Membership and store access end on the effective date.</Text>
    </FormSheet>
  );
}
