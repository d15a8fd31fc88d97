/*
 * Shows what is known about a user's referrer: a status line for a code being looked up, and a
 * card for a referrer who is already connected. Both get their data through props and choose the
 * wording by which sponsor details are present.
 */
import { StyleSheet, View } from 'react-native';
import { Icon, Text } from 'react-native-paper';
import { AppSurface } from '@/design/cards/surface';
import { Spinner } from '@/design/states/spinner';
import { useTheme } from '@/design/theme/use-theme';
import type { ReferralProfile } from '@/records/affiliate';

type Sponsor = ReferralProfile['sponsor'];

/**
 * `isChecking` comes first, so a sponsor passed along during a check isn't shown yet. After it, a
 * missing sponsor means the error text, whether the code was wrong or no answer came.
 */
export function LookupStatus({ isChecking, sponsor }: { isChecking: boolean; sponsor: Sponsor }) {
  const { colors } = useTheme();
  const color = isChecking ? colors.onSurfaceVariant : sponsor ? colors.success : colors.error;
  const message = sponsor
    ? `Great! You were referred by ${sponsor.display_name || sponsor.code}.`
    : "We couldn't verify this referral code. Please check it and try again.";
  // The live region lets a screen reader on Android read out the new text without interrupting
  // what it is saying.
  return (
    <View style={styles.status} accessibilityLiveRegion="polite">
      {isChecking ? (
        <Spinner size={16} />
      ) : (
        <Icon source={sponsor ? 'check-circle-outline' : 'alert-circle-outline'} size={16} color={color} />
      )}
      <Text variant="bodySmall" style={[styles.message, { color }]}>
        {isChecking ? 'Checking referral code...' : message}
      </Text>
    </View>
  );
}

/** Shown in place of the question once the user has a referrer. */
export function ConnectedReferral({ sponsor }: { sponsor: Sponsor }) {
  // An empty `display_name` falls back to the code, and a missing sponsor to a general wording,
  // since a profile can say it has a referrer without giving details.
  const { colors } = useTheme();
  const color = colors.onPrimaryContainer;
  return (
    <AppSurface style={[styles.connected, { backgroundColor: colors.primaryContainer }]}>
      <Icon source="check-decagram" size={28} color={color} />
      <View style={styles.message}>
        <Text variant="titleMedium" style={{ color }}>
          Referral already connected
        </Text>
        <Text variant="bodyMedium" style={{ color }}>
          {`Referred by ${sponsor?.display_name || sponsor?.code || 'a Kelvaro member'}`}
        </Text>
      </View>
    </AppSurface>
  );
}

const styles = StyleSheet.create({
  status: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 28 },
  message: { flex: 1 },
  connected: { flexDirection: 'row', alignItems: 'center', gap: 12 },
});
