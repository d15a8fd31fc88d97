import { StyleSheet, View } from 'react-native';
import { Divider, Text } from 'react-native-paper';
import { aliasDate } from '@/core/formats/dates';
import { capitalizeStr } from '@/core/formats/text';
import { Can } from '@/core/permissions/can';
import { AppButton } from '@/design/buttons/button';
import { AppSurface } from '@/design/cards/surface';
import { Chip2 } from '@/design/texts/chip';
import { ValueRow } from '@/design/texts/value-row';
import { useTheme } from '@/design/theme/use-theme';
import type { MembershipInvitation } from '@/records/invitation';
import { inviteeOf, statusOf, storeNamesOf } from './invitation-words';

interface InvitationCardProps {
  invitation: MembershipInvitation;
  /** The result of `useDecisions`. */
  deciding: { isBusy: boolean; running?: string; decide: (decision: 'cancel' | 'reinvite') => void };
}

export function InvitationCard({ invitation, deciding }: InvitationCardProps) {
  const { colors } = useTheme();
  const { role, responsibilities, note, created_at, invited_by } = invitation;
  const status = statusOf(invitation);
  const inviter = invited_by?.display_name || invited_by?.first_name || 'Unknown';
  const count = responsibilities?.length ?? 0;
  const isPending = status === 'pending';
  return (
    <AppSurface gap={12}>
      <View style={styles.head}>
        <View style={styles.texts}>
          <Text variant="titleMedium">{inviteeOf(invitation)}</Text>
          <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
            {`Invited by ${inviter}${created_at ? ` ${aliasDate(created_at, true)}` : ''}`}
          </Text>
        </View>
        <Chip2 size="sm" label={capitalizeStr(status)} themeColor={isPending ? 'warningContainer' : 'surfaceVariant'} />
      </View>
      <Divider />
      <ValueRow label="Role" value={capitalizeStr(role || 'employee')} />
      <ValueRow label="Stores" value={storeNamesOf(invitation)} />
      <ValueRow label="Responsibilities" value={count ? `${count} selected` : 'None'} />
      {note ? <ValueRow label="Message" value={note} /> : null}
      {status === 'accepted' ? null : (
        <Can permission="manage_org_members">
          <AppButton
            mode={isPending ? 'outlined' : 'tonal'}
            loading={deciding.running !== undefined}
            disabled={deciding.isBusy}
            onPress={() => deciding.decide(isPending ? 'cancel' : 'reinvite')}
          >
            {isPending ? 'Cancel invitation' : 'Re-invite'}
          </AppButton>
        </Can>
      )}
    </AppSurface>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'flex-start', gap: 12 },
  texts: { flex: 1, gap: 2 },
});
