import { Platform, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { leavePage } from '@/core/routes/leave-page';
import { CloseButton } from '@/design/buttons/close-button';
import { TitleLGText } from '@/design/texts/typography';
import { useTheme } from '@/design/theme/use-theme';
import { AboutSection } from './about';
import { PrivacySection } from './active-sessions';
import { AppearanceSection } from './appearance-section';
import { DataStorageSection } from './data-and-storage';
import { DisplaySection } from './display-section';
import { NotificationsSection } from './notifications-section';

/** The app's settings, in a sheet over the page that opened it. */
export function AppSettingsPage() {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={[styles.page, { backgroundColor: colors.background }]}>
      <View style={[styles.handle, { backgroundColor: colors.outlineVariant }]} />
      <TitleLGText style={styles.title}>App Settings</TitleLGText>
      {/* A browser shows the sheet as a page, which nobody can drag away. */}
      {Platform.OS === 'web' ? (
        <View style={styles.close}>
          <CloseButton onPress={() => leavePage()} />
        </View>
      ) : null}
      <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={{ paddingBottom: bottom + 40 }}>
        <AppearanceSection />
        <NotificationsSection />
        <DisplaySection />
        <PrivacySection />
        <DataStorageSection />
        <AboutSection />
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  handle: { alignSelf: 'center', width: 36, height: 4, borderRadius: 2, marginTop: 8 },
  close: { position: 'absolute', top: 16, right: 16 },
  title: { textAlign: 'center', marginVertical: 12 },
});
