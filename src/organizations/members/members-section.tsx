import { useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Can } from '@/core/permissions/can';
import { APP_ROUTES, routeHref } from '@/core/routes/app-routes';
import { isBuilt } from '@/core/routes/pages-to-come';
import { AppButton } from '@/design/button';
import { Chip } from '@/design/chip';
import { SectionTitle } from '@/design/page-header';
import { EmptyState } from '@/design/state-view';
import { InsteadOfData } from '@/pages/instead-of-data';
import { useOrgMembers } from '../queries';
import { useOrg } from '../use-org';
import { MemberList } from './member-list';

const SIDES = [
  { status: 'active', label: 'Active', none: 'No members found.' },
  { status: 'past', label: 'Past', none: 'No past memberships yet.' },
] as const;

/** Who works in an organization, and who did. */
export function MembersSection() {
  const { orgId } = useOrg();
  const [side, setSide] = useState<(typeof SIDES)[number]>(SIDES[0]);
  const members = useOrgMembers(orgId, side.status);
  return (
    <MemberList
      members={members.data}
      source="organization"
      end={side.status === 'active' ? <InvitationButtons /> : undefined}
    >
      <SectionTitle title="Organization Members" />
      <View style={styles.sides}>
        {SIDES.map((each) => (
          <Chip
            key={each.status}
            size="lg"
            variant={each === side ? 'primary' : 'default'}
            selected={each === side}
            onPress={() => setSide(each)}
          >
            {each.label}
          </Chip>
        ))}
      </View>
      {members.data ? (
        members.data.length === 0 && <EmptyState icon="account-group-outline" title={side.none} description="" />
      ) : (
        <InsteadOfData query={members} failed="Failed to load members." />
      )}
    </MemberList>
  );
}

function InvitationButtons() {
  const router = useRouter();
  const page = APP_ROUTES.orgManagerOrganizationInvitations;
  if (!isBuilt(page)) return null;
  return (
    <Can permission="manage_org_members">
      <View style={styles.buttons}>
        <AppButton
          mode="contained"
          icon="account-plus"
          onPress={() => router.navigate(routeHref(page, { mode: 'create' }))}
        >
          Invite new member
        </AppButton>
        <AppButton mode="outlined" icon="account-eye" onPress={() => router.navigate(routeHref(page))}>
          View member invitations
        </AppButton>
      </View>
    </Can>
  );
}

const styles = StyleSheet.create({
  sides: { flexDirection: 'row', gap: 8 },
  buttons: { paddingHorizontal: 16, paddingTop: 12, gap: 12 },
});
