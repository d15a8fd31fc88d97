import { Text } from 'react-native-paper';
import { capitalizeStr } from '@/core/formats/text';
import { AppSurface } from '@/design/cards/surface';
import { AppSectionHeader } from '@/design/texts/section-header';
import { useTheme } from '@/design/theme/use-theme';
import { SelectInput } from '@/forms/select-input';
import { FormTextInput } from '@/forms/text-input';
import {
  invitationalRoles,
  needsExplicitStoreAssignment,
  selectedStoresForInviteRole,
} from '@/workforce/governance-rules';
import { roleHint } from './invitation-words';
import type { StepProps } from './step';

/** E-mail address, role, stores and message. */
export function DetailsStep({ f, form, org, roles, role }: StepProps) {
  const { colors } = useTheme();
  const offered = invitationalRoles(roles.data ?? []);
  const chosenRole = f.raw<number>('role_id', { validate: (id) => id > 0 || 'Select an organization role.' });

  const chooseRole = (id: number) => {
    const name = offered.find((known) => known.id === id)?.name ?? '';
    chosenRole.onChange(id);
    form.setValues((values) => ({ ...values, stores: selectedStoresForInviteRole(name, values.stores) }));
  };

  return (
    <AppSurface gap={16}>
      <AppSectionHeader title="Member details" />
      <FormTextInput
        title="Email address"
        placeholder="name@example.com"
        {...f.email('email', {
          validate: (email) => /^\S+@\S+$/.test(email.trim()) || 'Enter a valid email address.',
        })}
        // Otherwise the phone suggests the address of its owner.
        autoComplete="off"
      />
      <SelectInput
        label="Access role"
        border
        placeholder="Select role"
        options={offered.map(({ id, name }) => ({
          value: id,
          label: capitalizeStr(name),
          description: roleHint(name),
        }))}
        query={roles}
        value={chosenRole.value || null}
        onChange={chooseRole}
        error={chosenRole.error}
        errorMessage={chosenRole.errorMessage}
        helperText={role && roleHint(role)}
      />
      {role === 'partner' ? (
        <Text variant="bodyMedium" style={{ color: colors.info }}>
          Partners can access the organization across stores.
        </Text>
      ) : (
        <StoresField f={f} org={org} isNeeded={needsExplicitStoreAssignment(role)} />
      )}
      <FormTextInput
        title="Message (optional)"
        placeholder="Add a welcome note..."
        multiline
        numberOfLines={4}
        {...f.text('note')}
      />
    </AppSurface>
  );
}

function StoresField({ f, org, isNeeded }: Pick<StepProps, 'f' | 'org'> & { isNeeded: boolean }) {
  const { value, onChange, error, errorMessage } = f.raw<number[]>('stores', {
    validate: (chosen) => !isNeeded || chosen.length > 0 || 'Select at least one assigned store.',
  });
  return (
    <SelectInput
      label={isNeeded ? 'Assigned stores' : 'Assigned stores (optional)'}
      border
      isMultiple
      placeholder="Select stores"
      options={org?.stores}
      value={value}
      onChange={onChange}
      error={error}
      errorMessage={errorMessage}
    />
  );
}
