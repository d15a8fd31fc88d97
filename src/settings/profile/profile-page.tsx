import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { IconButton } from 'react-native-paper';
import { usePermissions } from '@/core/permissions/use-permissions';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { useLocalAuth } from '@/core/session/auth-context';
import { useOnceTrue } from '@/core/use-once-true';
import { useSingleAction } from '@/core/use-single-action';
import { ListRow } from '@/design/lists/list-row';
import { ListSection } from '@/design/lists/list-section';
import { AppScrollScreen } from '@/design/page/screen';
import { useTheme } from '@/design/theme/use-theme';
import { Page, pullToRefresh } from '@/pages/page';
import { MyResponsibilitiesCard } from '@/workforce/responsibilities/my-responsibilities-card';
import { MyTasksCard } from '@/workforce/tasks/my-tasks-card';
import { OrganizationSwitcher, StoreSwitcher } from './organization-switcher';
import { ProfileEditModals } from './profile-edit-modals';
import { ProfileHeaderSection } from './profile-header-section';
import { type ProfileSheet, useProfileSections } from './profile-sections';

function SettingsButton() {
  const { colors } = useTheme();
  return (
    <IconButton
      icon="cog-outline"
      size={24}
      iconColor={colors.primary as string}
      accessibilityLabel="Open app settings"
      onPress={() => goTo(APP_ROUTES.orgAppSettings)}
      style={[styles.cog, { borderColor: colors.outlineVariant }]}
    />
  );
}

/** The user's profile, with links to their work, money and settings. */
export function ProfilePage() {
  const { user, refetchUser } = useLocalAuth();
  const { can, isEmployee } = usePermissions();
  const [sheet, setSheet] = useState<ProfileSheet | null>(null);
  const sections = useProfileSections(setSheet);
  const [refresh, isRefreshing] = useSingleAction(() => refetchUser().catch(() => undefined));
  const hasOpened = useOnceTrue(sheet);
  const close = () => setSheet(null);

  if (!user) return <Page title="My Profile" header={{ noBack: true, hideActions: true }} />;

  const pulling = { refreshing: isRefreshing, onRefresh: () => void refresh() };

  return (
    <Page
      title="My Profile"
      header={{ noBack: true, hideActions: true, actions: [<SettingsButton key="settings" />] }}
      refresh={pulling}
    >
      <AppScrollScreen
        padded={false}
        gap={0}
        contentContainerStyle={styles.content}
        refreshControl={pullToRefresh(pulling)}
      >
        <ProfileHeaderSection user={user} />
        {isEmployee ? (
          <View style={styles.cards}>
            {can('view_tasks') ? <MyTasksCard /> : null}
            <MyResponsibilitiesCard />
          </View>
        ) : null}
        {sections.map(({ title, rows }) => (
          <ListSection key={title} title={title} style={styles.section}>
            {rows.map((row, index) => (
              <ListRow key={row.title} {...row} last={index === rows.length - 1} />
            ))}
          </ListSection>
        ))}
      </AppScrollScreen>

      {hasOpened ? (
        <View style={styles.sheets}>
          <OrganizationSwitcher visible={sheet === 'organization'} onClose={close} />
          <StoreSwitcher visible={sheet === 'store'} onClose={close} />
          <ProfileEditModals visible={sheet === 'profile'} onClose={close} user={user} />
        </View>
      ) : null}
    </Page>
  );
}

const styles = StyleSheet.create({
  content: { paddingTop: 16, paddingBottom: 28 },
  cards: { marginTop: 16, marginHorizontal: 16, gap: 16 },
  section: { marginTop: 24, marginHorizontal: 16 },
  cog: { width: 44, height: 44, borderWidth: StyleSheet.hairlineWidth },
  sheets: { position: 'absolute' },
});
