import dayjs from 'dayjs';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { fullNameOf } from '@/core/formats/people';
import { ellipsizeString } from '@/core/formats/text';
import { AppSurface } from '@/design/cards/surface';
import { KvrImage } from '@/design/pictures/kvr-image';
import { TitleMDText } from '@/design/texts/typography';
import { useTheme } from '@/design/theme/use-theme';
import { useOrgInfo } from '@/organizations/use-org';
import type { AuthUser } from '@/records/user';

/** Keeps the beginning and the end of a long address. */
const shortenLogin = (login: string) => ellipsizeString(login, 20, 8, 10);

export const profileNameOf = (user: AuthUser) => fullNameOf(user) || user.display_name || 'Profile';

export function ProfileHeaderSection({ user }: { user: AuthUser }) {
  const { colors } = useTheme();
  const { organizations, org } = useOrgInfo();
  const fullName = profileNameOf(user);
  const facts = [
    ['Login ID', shortenLogin(user.email || 'N/A')],
    ['Organizations', `${organizations.length || 1} Total`],
    ['Stores', `${org?.stores?.length ?? 0} Total`],
    ['App use since', user.date_joined ? dayjs(user.date_joined).fromNow() : 'N/A'],
  ];

  return (
    <AppSurface elevated padding={16} style={styles.card}>
      <View style={[styles.ring, { borderColor: colors.primaryContainer }]}>
        <KvrImage
          purpose="avatar"
          source={user.photo}
          fallbackLabel={fullName}
          alt={fullName}
          backgroundColor={colors.primaryContainer}
          style={styles.avatar}
        />
      </View>
      <View style={styles.facts}>
        <TitleMDText>{fullName}</TitleMDText>
        {facts.map(([label, value]) => (
          <View key={label} style={styles.fact}>
            <Text variant="labelSmall" style={{ color: colors.onSurfaceVariant }}>
              {label}
            </Text>
            <Text variant="bodySmall" numberOfLines={2} style={styles.value}>
              {value}
            </Text>
          </View>
        ))}
      </View>
    </AppSurface>
  );
}

const styles = StyleSheet.create({
  card: { flexDirection: 'row', alignItems: 'center', gap: 16, marginHorizontal: 16 },
  ring: { width: 64, height: 64, borderRadius: 32, borderWidth: 2, alignItems: 'center', justifyContent: 'center' },
  avatar: { width: 54, height: 54 },
  facts: { flex: 1, gap: 4 },
  // With large letters an address moves to a line of its own, whole.
  fact: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 12 },
  value: { flexShrink: 1, marginLeft: 'auto', textAlign: 'right' },
});
