/*
 * Shows a member's home page, with their organization, store and role, shortcuts to attendance and
 * tasks, and buttons that depend on the role. The personal details come from the signed-in user's
 * record, and the page runs no query of its own. The role is worked out once at the top, shown as
 * text, and then used at the bottom to choose the buttons.
 */
import { useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { employeeRoutes } from '@/core/routes/workspace-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import { AppButton } from '@/design/buttons/button';
import { ActionTileGrid } from '@/design/cards/action-grid';
import { MetricTile } from '@/design/cards/metric-tile';
import { AppSurface } from '@/design/cards/surface';
import { AppScrollScreen } from '@/design/page/screen';
import { Page } from '@/pages/page';

/**
 * These roles get the button to the organization's workspace. The resign button has its own test,
 * so a partner or an admin sees both buttons, the owner sees only the first and a cashier only the
 * second. The match is exact, capitals included.
 */
const LEADERS = ['owner', 'partner', 'admin'];

export function EmployeeHomeScreen() {
  // Needed for `replace`, which takes this page out of the history, so going back from the
  // workspace doesn't return here.
  const router = useRouter();
  const { user } = useLocalAuth();
  // A missing user or an empty role counts as an employee, who gets the resign button but not the
  // one to the workspace.
  const role = user?.role || 'employee';
  return (
    <Page title="Member home" header={{ hideActions: true }}>
      <AppScrollScreen>
        <AppSurface elevated gap={4}>
          <Text variant="titleMedium">{user?.current_org?.name || 'Your organization'}</Text>
          <Text variant="bodyMedium">{user?.current_store?.name || 'No store selected'}</Text>
          <Text variant="bodyMedium">{role}</Text>
        </AppSurface>
        <View style={styles.figures}>
          <MetricTile
            label="Pending"
            value="0"
            helper="Tasks"
            icon="clipboard-clock-outline"
            tone="warning"
            style={styles.figure}
          />
          <MetricTile
            label="Completed"
            value="0"
            helper="Today"
            icon="check-circle-outline"
            tone="success"
            style={styles.figure}
          />
        </View>
        <AppSurface gap={12}>
          <Text variant="titleMedium">Today</Text>
          <Text variant="bodyMedium">Clock in when you arrive, then review tasks or announcements.</Text>
          <ActionTileGrid
            columns={2}
            items={[
              {
                key: 'attendance',
                label: 'Attendance',
                description: 'Clock in or out',
                icon: 'clock-outline',
                onPress: () => goTo(employeeRoutes.attendance()),
              },
              {
                key: 'tasks',
                label: 'Tasks',
                description: 'Work updates',
                icon: 'clipboard-text-outline',
                tone: 'info',
                onPress: () => goTo(employeeRoutes.tasks()),
              },
            ]}
          />
        </AppSurface>
        {LEADERS.includes(role) ? (
          <AppButton mode="outlined" onPress={() => router.replace(APP_ROUTES.workspaceHome)}>
            Switch to organization workspace
          </AppButton>
        ) : null}
        {role === 'owner' ? null : (
          <AppButton variant="error" onPress={() => goTo(employeeRoutes.resign())}>
            Resign from organization
          </AppButton>
        )}
      </AppScrollScreen>
    </Page>
  );
}

/**
 * `flex: 1` gives the two tiles equal shares of the row, whatever the length of their texts.
 */
const styles = StyleSheet.create({ figures: { flexDirection: 'row', gap: 8 }, figure: { flex: 1 } });
