import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Can } from '@/core/permissions/can';
import { APP_ROUTES, routeHref } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { AppButton } from '@/design/buttons/button';
import { EmptyState } from '@/design/states/empty-state';
import { SectionTitle } from '@/design/texts/section-title';
import { ChoiceChips } from '@/forms/choice-chips';
import { InsteadOfData } from '@/pages/instead-of-data';
import { useOrgMembers } from '../queries';
import { useOrgInfo } from '../use-org';
import { MemberList } from './member-list';

const STATUSES = [
  { value: 'active', label: 'Active' },
  { value: 'past', label: 'Past' },
] as const;
const EMPTY_TITLES = { active: 'No members found.', past: 'No past memberships yet.' };

/** The current and former members of an organization. */
export function MembersSection() {
  const { orgId } = useOrgInfo();
  const [status, setStatus] = useState<keyof typeof EMPTY_TITLES>('active');
  const members = useOrgMembers(orgId, status);
  return (
    <MemberList
      members={members.data}
      source="organization"
      end={status === 'active' ? <InvitationButtons /> : undefined}
    >
      <SectionTitle title="Organization Members" />
      <ChoiceChips inOneRow options={STATUSES} value={status} onChange={setStatus} />
      {members.data ? (
        members.data.length === 0 && (
          <EmptyState icon="account-group-outline" title={EMPTY_TITLES[status]} description="" />
        )
      ) : (
        <InsteadOfData query={members} failed="Failed to load members." />
      )}
    </MemberList>
  );
}

function InvitationButtons() {
  const page = APP_ROUTES.orgManagerOrganizationInvitations;
  return (
    <Can permission="manage_org_members">
      <View style={styles.buttons}>
        <AppButton mode="contained" icon="account-plus" onPress={() => goTo(routeHref(page, { mode: 'create' }))}>
          Invite new member
        </AppButton>
        <AppButton mode="outlined" icon="account-eye" onPress={() => goTo(routeHref(page))}>
          View member invitations
        </AppButton>
      </View>
    </Can>
  );
}

const styles = StyleSheet.create({
  buttons: { paddingHorizontal: 16, paddingTop: 12, gap: 12 },
});
