import { useDeferredValue, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { queryKeys } from '@/core/cache/query-keys';
import { Can } from '@/core/permissions/can';
import { usePermissions } from '@/core/permissions/use-permissions';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { useBoolean } from '@/core/use-boolean';
import { AppButton } from '@/design/buttons/button';
import { KvrImage } from '@/design/pictures/kvr-image';
import { Spinner } from '@/design/states/spinner';
import { TitleMDText } from '@/design/texts/typography';
import { useTheme } from '@/design/theme/use-theme';
import { InsteadOfData } from '@/pages/instead-of-data';
import { Page, presentData } from '@/pages/page';
import { TabbedPage } from '@/pages/tabbed-page';
import { useRefresh } from '@/pages/use-refresh';
import type { Organization } from '@/records/organization';
import { DeletionDialog } from '../deletion/deletion-dialog';
import { MembersSection } from '../members/members-section';
import { useOrganizationProfile, useOrganizationSettings, useOrgMembers } from '../queries';
import { RolesSection } from '../roles/roles-section';
import { SettingsSection } from '../settings/settings-section';
import { StoresSection } from '../stores-section/stores-section';
import { useOrgInfo } from '../use-org';
import { OverviewSection } from './overview-section';

/** The organization in which the user works, with a tab for each part that they may see. */
export function OrganizationProfile() {
  const { orgId, currentOrg } = useOrgInfo();
  const { can, isOwner } = usePermissions();
  const mayManage = can('manage_org');
  const canViewMembers = can('view_org_members') || can('manage_org_members');
  const canViewStores = can('view_store') || can('manage_store');

  const profile = useOrganizationProfile(orgId);
  const members = useOrgMembers(orgId, 'active', canViewMembers);
  const settings = useOrganizationSettings(orgId, mayManage);
  const refresh = useRefresh(queryKeys.organization.detail(orgId));
  // Until the whole record is loaded, the one from the session shows.
  const org = presentData(profile) ?? currentOrg;
  const deletion = useBoolean();
  const [deletingId, setDeletingId] = useState<number>();
  // The lower part of the page renders after the part that the user sees first.
  const isOpened = useDeferredValue(true, false);

  if (!org) {
    return (
      <Page title="Organization">
        <InsteadOfData query={profile} />
      </Page>
    );
  }
  const stores = org.stores ?? [];
  const overview = (
    <OverviewSection
      isOpened={isOpened}
      orgId={orgId}
      profile={profile}
      totalMembers={members.data?.length}
      showActivities={!settings.isLoading && (settings.data?.track_activities ?? true)}
      canViewMembers={canViewMembers}
      canViewStores={canViewStores}
    />
  );
  return (
    <>
      {deletingId === org.id ? (
        <Deleting />
      ) : (
        <TabbedPage
          key={orgId}
          title="Organization"
          refresh={refresh}
          top={<Identity org={org} />}
          tabs={[
            { label: 'overview', content: overview },
            canViewStores && { label: 'stores', count: stores.length, content: <StoresSection stores={stores} /> },
            canViewMembers && { label: 'members', count: members.data?.length, content: <MembersSection /> },
            (can('view_org_roles') || can('manage_org_roles')) && {
              label: 'roles',
              content: <RolesSection orgId={orgId} />,
            },
            (mayManage || isOwner) && {
              label: 'settings',
              content: (
                <SettingsSection
                  org={org}
                  onDeleteOrganization={deletion.onTrue}
                  onSaved={() => void profile.refetch()}
                />
              ),
            },
          ]}
        />
      )}
      <DeletionDialog org={org} visible={deletion.value} onClose={deletion.onFalse} setDeletingId={setDeletingId} />
    </>
  );
}

function Identity({ org: { id, name, slug, logo } }: { org: Organization }) {
  const { colors } = useTheme();
  return (
    <View style={styles.identity}>
      <KvrImage purpose="logo" source={logo} alt={name || 'Organization'} />
      <View style={styles.names}>
        <TitleMDText role="heading" numberOfLines={2}>
          {name}
        </TitleMDText>
        {slug ? (
          <Text variant="bodyMedium" numberOfLines={1} style={{ color: colors.onSurfaceVariant }}>
            {`@${slug}`}
          </Text>
        ) : null}
      </View>
      <Can permission="manage_org">
        <AppButton size="sm" mode="outlined" icon="pencil" onPress={() => goTo(workspaceRoutes.organizationForm(id))}>
          Edit
        </AppButton>
      </Can>
    </View>
  );
}

const Deleting = () => (
  <Page title="Organization">
    <View style={styles.deleting}>
      <Spinner size="large" />
      <Text variant="bodyLarge">Deleting organization...</Text>
    </View>
  </Page>
);

const styles = StyleSheet.create({
  identity: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingTop: 16,
    paddingBottom: 4,
  },
  names: { flex: 1, minWidth: 0 },
  deleting: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16 },
});
