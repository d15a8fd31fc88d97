import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { formatAddress } from '@/core/formats/address';
import { capitalizeStr } from '@/core/formats/text';
import { AppButton } from '@/design/buttons/button';
import { AppSurface } from '@/design/cards/surface';
import { Chip } from '@/design/texts/chip';
import { AppSectionHeader } from '@/design/texts/section-header';
import { ValueRow } from '@/design/texts/value-row';
import { useTheme } from '@/design/theme/use-theme';
import type { OrganizationMember } from '@/records/organization';
import type { MemberMutationTarget } from '../member-identifiers';
import { CheckMarkList } from '../responsibilities/checked-list';
import type { MemberActions } from './member-actions';
import { MemberResponsibilitiesEditor } from './responsibilities-editor';

interface MemberSettingsSectionProps {
  member: OrganizationMember;
  memberRole: string;
  /** Without it, the responsibilities are not shown. */
  target?: MemberMutationTarget;
  actions: MemberActions;
  /** A suspension or a removal is being sent. */
  lifecycleSubmitting?: boolean;
  openRoleAssignDialog: () => void;
  openStoreAssignDialog: () => void;
  handleSuspendToggle: () => void;
  /** Removes the member from the store. */
  handleRemoveMember: () => void;
  /** A partner leaves only with their own consent, so this sends them a request. */
  handleRequestPartnerRemoval: () => void;
  handleRemoveFromOrganization: () => void;
}

/** A member's stores, role and responsibilities, with the buttons to change them. */
export function MemberSettingsSection(props: MemberSettingsSectionProps) {
  const { member, memberRole, target, actions } = props;
  const { colors } = useTheme();
  const role = capitalizeStr(memberRole);
  const permissions = member.permissions ?? [];
  return (
    <>
      {actions.canEditStores ? (
        <AppSurface gap={12}>
          <AppSectionHeader title="Store Assignment" icon="store-outline" />
          <Text variant="bodyMedium">Currently assigned stores</Text>
          <StoreChips stores={member.assigned_stores} />
          <AppButton mode="outlined" onPress={props.openStoreAssignDialog}>
            Assign new stores
          </AppButton>
        </AppSurface>
      ) : null}
      {actions.canChangeRole ? (
        <AppSurface gap={12}>
          <AppSectionHeader title="Role Management" icon="shield-account-outline" />
          <ValueRow label="Member Current Role" value={role} />
          <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
            Change role for employee-family and custom roles.
          </Text>
          <AppButton mode="outlined" onPress={props.openRoleAssignDialog}>
            Change role
          </AppButton>
        </AppSurface>
      ) : (
        <AppSurface gap={12}>
          <AppSectionHeader title="Role Information" />
          <ValueRow label="Member current role" value={role} />
        </AppSurface>
      )}
      {permissions.length > 0 ? (
        <AppSurface gap={12}>
          <AppSectionHeader title="Member Capabilities" />
          <CheckMarkList lines={permissions.map((text) => ({ id: text, text }))} />
        </AppSurface>
      ) : null}
      {target ? (
        <MemberResponsibilitiesEditor
          {...target}
          initialItems={member.responsibilities}
          canEdit={actions.canEditResponsibilities}
        />
      ) : null}
      <DangerZone {...props} />
    </>
  );
}

function StoreChips({ stores }: { stores: OrganizationMember['assigned_stores'] }) {
  if (!stores?.length) return <Text variant="bodyMedium">None</Text>;
  return (
    <View style={styles.chips}>
      {stores.map(({ id, name, address }) => (
        <Chip key={id} size="lg">{`${name} @ ${(address && formatAddress(address)) || 'N/A'}`}</Chip>
      ))}
    </View>
  );
}

function DangerZone(props: MemberSettingsSectionProps) {
  const { actions, lifecycleSubmitting = false } = props;
  const { colors } = useTheme();
  const { suspension, canRemoveFromStore, canRequestPartnerRemoval, canRemoveFromOrganization } = actions;
  if (!suspension && !canRemoveFromStore && !canRequestPartnerRemoval && !canRemoveFromOrganization) return null;
  const isRestoring = suspension === 'restore';
  return (
    <AppSurface gap={12}>
      <AppSectionHeader title="Danger Zone" icon="alert-outline" />
      {suspension ? (
        <AppButton
          mode="outlined"
          icon={isRestoring ? 'account-check-outline' : 'account-cancel-outline'}
          loading={lifecycleSubmitting}
          disabled={lifecycleSubmitting}
          onPress={props.handleSuspendToggle}
        >
          {isRestoring ? 'Restore member access' : 'Suspend member'}
        </AppButton>
      ) : null}
      {canRemoveFromStore ? (
        <AppButton
          mode="outlined"
          variant="error"
          icon="store-remove-outline"
          disabled={lifecycleSubmitting}
          onPress={props.handleRemoveMember}
        >
          Remove from store
        </AppButton>
      ) : null}
      {canRequestPartnerRemoval ? (
        <>
          <AppButton
            mode="contained"
            variant="error"
            icon="delete"
            disabled={lifecycleSubmitting}
            onPress={props.handleRequestPartnerRemoval}
          >
            Request partner removal
          </AppButton>
          <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
            Partner removal requires mutual consent and expires after 30 days. Owners cannot remove another Partner
            unilaterally.
          </Text>
        </>
      ) : canRemoveFromOrganization ? (
        <AppButton
          mode="contained"
          variant="error"
          icon="delete"
          disabled={lifecycleSubmitting}
          onPress={props.handleRemoveFromOrganization}
        >
          Remove from organization
        </AppButton>
      ) : null}
    </AppSurface>
  );
}

const styles = StyleSheet.create({ chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } });
