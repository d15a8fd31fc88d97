import { Alert } from 'react-native';
import { fullNameOf } from '@/core/formats/people';
import { isOwnerRole, roleName } from '@/core/permissions/roles';
import { useSiteContext } from '@/core/session/site-context';
import { AppButton } from '@/design/buttons/button';
import { AppSurface } from '@/design/cards/surface';
import { AppSectionHeader } from '@/design/texts/section-header';
import { SelectInput } from '@/forms/select-input';
import { FormTextInput } from '@/forms/text-input';
import { AppForm } from '@/forms/use-app-form';
import { useOrgMembers } from '@/organizations/queries';
import { useSaveForm } from '@/pages/use-save-form';
import type { OrganizationMember } from '@/records/organization';
import { resolveOrgMembershipId } from '../member-identifiers';
import { useAssignTask } from './queries';

const BLANK = { member: '', title: '', description: '' };

/** Every active member can get a task, except the owner. */
function toOption(member: OrganizationMember) {
  const { id, user, role, status } = member;
  const value = resolveOrgMembershipId(member);
  if (!value || isOwnerRole(roleName(role)) || status === 'suspended') return [];
  return [{ value: String(value), label: user?.display_name || fullNameOf(user) || user?.email || `Member ${id}` }];
}

export function AssignTask() {
  const members = useOrgMembers(useSiteContext().orgId ?? 0);
  const { mutateAsync } = useAssignTask();

  const { f, form, submit, isSaving } = useSaveForm({
    start: BLANK,
    save: ({ member, title, description }) =>
      mutateAsync({ membership_id: Number(member), title: title.trim(), description: description.trim() }),
    resetAfterSave: true,
    done: { title: 'Assigned', message: 'Task assigned.' },
    // Keeps the member, who often gets the next task too.
    onSaved: () => form.setField('member', form.values.member),
    failed: { title: 'Tasks', message: 'Could not assign task.' },
  });

  const { member, title } = form.values;
  const assign = () => {
    if (member && title.trim()) void submit();
    else Alert.alert('Tasks', 'Select a member and enter a title.');
  };

  return (
    <AppSurface gap={16}>
      <AppSectionHeader title="Assign task" />
      <AppForm {...form.formProps}>
        <SelectInput
          {...f.raw<string>('member', { label: 'Member' })}
          border
          options={members.data?.flatMap(toOption)}
          query={members}
          placeholder="Select member"
        />
        <FormTextInput {...f.text('title', { label: 'Title' })} />
        <FormTextInput {...f.text('description', { label: 'Description' })} multiline numberOfLines={3} />
      </AppForm>
      <AppButton mode="contained" loading={isSaving} disabled={isSaving} onPress={assign}>
        Assign
      </AppButton>
    </AppSurface>
  );
}
