import dayjs from 'dayjs';
import { useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { confirm } from '@/core/alerts/confirm';
import { reloadToApplyAppUpdate, useAppUpdateCheck } from '@/core/app-maintenance';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { useBoolean } from '@/core/use-boolean';
import { Card, SectionHeader } from '@/design/cards/settings-section';
import { AppSurface } from '@/design/cards/surface';
import { ListRow } from '@/design/lists/list-row';
import { KelvaroBrandLockup } from '@/design/pictures/brand-mark';
import { ValueRow } from '@/design/texts/value-row';
import { useTheme } from '@/design/theme/use-theme';
import { Sheet } from '@/design/windows/sheet';
import { getDeviceInfo } from '@/device/device-info';
import { updates } from '@/device/updates';

/** The app's version, updates, policies and support. */
export function AboutSection() {
  const router = useRouter();
  const about = useBoolean();
  return (
    <>
      <SectionHeader title="About" />
      <Card>
        <ListRow
          icon="information-circle-outline"
          title="About Kelvaro"
          description="App description, version, and release details"
          onPress={about.onTrue}
        />
        <UpdateRow />
        <ListRow
          icon="document-text-outline"
          title="Privacy Policy"
          description="How Kelvaro handles and protects user data"
          onPress={() => router.push(workspaceRoutes.policy('privacy'))}
        />
        <ListRow
          icon="newspaper-outline"
          title="Terms of Service"
          description="Usage terms and account responsibilities"
          onPress={() => router.push(workspaceRoutes.policy('terms'))}
        />
        <ListRow
          icon="chatbubble-ellipses-outline"
          title="Send Feedback"
          onPress={() => goTo(APP_ROUTES.orgSupport)}
          last
        />
      </Card>
      <AboutSheet visible={about.value} onClose={about.onFalse} />
    </>
  );
}

function UpdateRow() {
  const { showSnackbar, showResponseAlert } = useAlertOperations();
  const { isChecking, lastResult, checkForUpdates } = useAppUpdateCheck();
  const isReady = lastResult?.status === 'ready';

  async function check() {
    const result = await checkForUpdates().catch((error: unknown) => {
      const message = (error instanceof Error && error.message) || 'Unable to check for updates right now.';
      showResponseAlert({ title: 'Update check failed', message, variant: 'error' });
    });
    if (!result) return;
    const { status, message } = result;
    if (status === 'up-to-date') showSnackbar({ title: 'App is current', message, variant: 'success' });
    else if (status === 'unavailable') showSnackbar({ title: 'Updates unavailable', message, variant: 'info' });
    else if (await confirm({ title: 'Update ready', message, cancelLabel: 'Later', confirmLabel: 'Restart now' })) {
      await reloadToApplyAppUpdate();
    }
  }

  const description = isReady
    ? 'A downloaded update is ready to install.'
    : 'Check for the latest published app update';
  const value = { ready: 'Restart', 'up-to-date': 'Current', unavailable: undefined };
  return (
    <ListRow
      icon="refresh-outline"
      title={isReady ? 'Install Update' : 'Check for Updates'}
      description={isChecking ? 'Checking for a newer app version...' : description}
      value={lastResult && value[lastResult.status]}
      loading={isChecking}
      disabled={isChecking}
      onPress={() => void check()}
    />
  );
}

const PURPOSE = 'Kelvaro helps merchants manage inventory, track sales, and run day-to-day store operations.';

function AboutSheet({ visible, onClose }: { visible: boolean; onClose: () => void }) {
  const { colors, dark } = useTheme();
  const { appInfo, appVersion, versionCode } = getDeviceInfo();
  // An update over the air is newer than the app around it.
  const released = dayjs(updates.createdAt ?? appInfo.releaseDate ?? null);
  return (
    <Sheet visible={visible} onClose={onClose} title="About Kelvaro">
      <View style={styles.brand}>
        <KelvaroBrandLockup markSize={44} wordmarkWidth={120} gap={8} reversed={dark} />
      </View>
      <Text variant="bodyMedium">{appInfo.purpose ?? PURPOSE}</Text>
      <AppSurface>
        <ValueRow label="Last Release" value={released.isValid() ? released.format('MMM D, YYYY') : 'Unavailable'} />
        <ValueRow label="Version" value={`${appVersion ?? '0.0.0'} (${versionCode ?? 'dev'})`} />
      </AppSurface>
      <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
        States and towns come from the Countries States Cities Database (github.com/dr5hn) and are available under the
        Open Database License (opendatacommons.org/licenses/odbl).
      </Text>
    </Sheet>
  );
}

const styles = StyleSheet.create({ brand: { alignItems: 'center', paddingVertical: 16 } });
