import { useRouter } from 'expo-router';
import { useState } from 'react';
import { Alert, RefreshControl, StyleSheet, View } from 'react-native';
import { IconButton } from 'react-native-paper';
import { usePermissions } from '@/core/permissions/use-permissions';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import { ListRow } from '@/design/list-row';
import { ListSection } from '@/design/list-section';
import { PageHeader } from '@/design/page-header';
import { AppScrollScreen } from '@/design/screen';
import { useTheme } from '@/design/theme/use-theme';
import { useBoolean } from '@/design/use-boolean';
import { useOrg } from '@/organizations/use-org';
import { useStore } from '@/stores/use-store';
import { OrganizationSwitcher } from './organization-switcher';
import { ProfileEditModals } from './profile-edit-modals';
import { ProfileHeaderSection } from './profile-header-section';

function SettingsButton() {
  const router = useRouter();
  const { colors } = useTheme();
  return (
    <IconButton
      icon="cog-outline"
      size={24}
      iconColor={colors.primary as string}
      accessibilityLabel="Open app settings"
      onPress={() => router.navigate(APP_ROUTES.orgAppSettings)}
      style={[styles.cog, { borderColor: colors.outlineVariant }]}
    />
  );
}

/** The user's own page: who they are, where they work, and the way out. */
export function ProfilePage() {
  const router = useRouter();
  const { user, refetchUser, logout } = useLocalAuth();
  const { isEmployee } = usePermissions();
  const { orgId, currentOrg } = useOrg();
  const { storeId, currentStore } = useStore();
  const organizationSheet = useBoolean();
  const storeSheet = useBoolean();
  const editing = useBoolean();
  const [pendingOrgId, setPendingOrgId] = useState<number | null>(orgId || null);
  const [pendingStoreId, setPendingStoreId] = useState<number | null>(storeId || null);
  const [isRefreshing, setIsRefreshing] = useState(false);

  if (!user) return <PageHeader title="My Profile" noBack hideActions />;

  const refresh = async () => {
    setIsRefreshing(true);
    await refetchUser().catch(() => undefined);
    setIsRefreshing(false);
  };
  /** A sheet always opens on what is current, whatever was marked in it before. */
  const openFrom = (sheet: typeof storeSheet) => {
    setPendingOrgId(orgId || null);
    setPendingStoreId(storeId || null);
    sheet.onTrue();
  };
  const askToLeave = () =>
    Alert.alert('Sign Out', 'Are you sure you want to sign out?', [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Sign Out', style: 'destructive', onPress: () => void logout().catch(console.error) },
    ]);

  return (
    <View style={styles.page}>
      <PageHeader title="My Profile" noBack hideActions actions={[<SettingsButton key="settings" />]} />
      <AppScrollScreen
        padded={false}
        gap={0}
        contentContainerStyle={styles.content}
        refreshControl={<RefreshControl refreshing={isRefreshing} onRefresh={refresh} />}
      >
        <ProfileHeaderSection user={user} />

        <ListSection title="Workspace" style={styles.section}>
          {isEmployee ? (
            <ListRow
              icon="storefront-outline"
              title="Assigned store"
              value={currentStore?.name || 'Not assigned'}
              description={
                currentStore ? 'Switch among stores assigned to you' : 'You are not currently assigned to a store.'
              }
              onPress={() => openFrom(storeSheet)}
              last
            />
          ) : (
            <>
              <ListRow
                icon="swap-horizontal-outline"
                title="Switch organization"
                value={currentOrg?.name || 'Select organization'}
                description="Change current organization"
                onPress={() => openFrom(organizationSheet)}
              />
              <ListRow
                icon="person-circle-outline"
                title="Edit profile"
                description="Update your personal details"
                onPress={editing.onTrue}
                last
              />
            </>
          )}
        </ListSection>

        <ListSection title="Finance" style={styles.section}>
          <ListRow
            icon="gift-outline"
            title="Refer & Earn"
            description="Share your code and earn commissions"
            onPress={() => router.navigate(APP_ROUTES.orgAffiliate)}
            last
          />
        </ListSection>

        <ListSection title="Account" style={styles.section}>
          <ListRow
            icon="log-out-outline"
            title="Logout"
            description="Sign out from this device"
            error
            onPress={askToLeave}
            last
          />
        </ListSection>
      </AppScrollScreen>

      <OrganizationSwitcher
        modal={organizationSheet}
        storeModal={storeSheet}
        pendingOrgId={pendingOrgId}
        setPendingOrgId={setPendingOrgId}
        pendingStoreId={pendingStoreId}
        setPendingStoreId={setPendingStoreId}
      />
      <ProfileEditModals visible={Boolean(editing.value)} onClose={editing.onFalse} user={user} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { paddingBottom: 28 },
  section: { marginTop: 24, marginHorizontal: 16 },
  cog: { width: 44, height: 44, borderWidth: StyleSheet.hairlineWidth },
});
