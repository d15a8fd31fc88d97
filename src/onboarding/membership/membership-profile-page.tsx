import dayjs from 'dayjs';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { useLocalAuth } from '@/core/session/auth-context';
import { AppSurface } from '@/design/cards/surface';
import { ListRow } from '@/design/lists/list-row';
import { ListSection } from '@/design/lists/list-section';
import { KvrImage } from '@/design/pictures/kvr-image';
import { useTheme } from '@/design/theme/use-theme';
import { useAskToSignOut } from '@/settings/ask-to-sign-out';
import { profileNameOf } from '@/settings/profile/profile-header-section';
import { SetupPage } from '../setup-page';

/** The profile tab of users who are no active member of an organization. */
export function MembershipProfilePage() {
  const { colors } = useTheme();
  const { user } = useLocalAuth();
  const askToSignOut = useAskToSignOut();
  const name = user ? profileNameOf(user) : 'Profile';
  const since = user?.date_joined ? dayjs(user.date_joined).fromNow() : 'N/A';

  return (
    <SetupPage title="Profile" noBack variant="membership">
      <AppSurface elevated style={styles.card}>
        <KvrImage
          purpose="avatar"
          source={user?.photo}
          fallbackLabel={name}
          alt={name}
          backgroundColor={colors.primaryContainer}
          style={styles.avatar}
        />
        <View style={styles.texts}>
          <Text variant="titleMedium" role="heading">
            {name}
          </Text>
          <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
            {user?.email || 'No email'}
          </Text>
          <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>{`Using Kelvaro since ${since}`}</Text>
        </View>
      </AppSurface>
      <ListSection title="Account">
        <ListRow
          icon="business-outline"
          title="Start your own organization"
          description="Create your own organization and invite your team members"
          onPress={() => goTo(APP_ROUTES.ownerOnboarding)}
        />
        <ListRow
          icon="briefcase-outline"
          title="Refer & Earn"
          description="Help Kelvaro grow and let Kelvaro help you grow"
          onPress={() => goTo(APP_ROUTES.affiliateOnboarding)}
        />
        <ListRow
          icon="log-out-outline"
          title="Logout"
          description="Sign out from this device"
          color={colors.error}
          bgColor={`${colors.errorContainer}70`}
          onPress={() => void askToSignOut()}
          last
        />
      </ListSection>
    </SetupPage>
  );
}

const styles = StyleSheet.create({
  card: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  avatar: { width: 58, height: 58 },
  texts: { flex: 1, gap: 2 },
});
