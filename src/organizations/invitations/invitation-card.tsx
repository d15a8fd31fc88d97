import { StyleSheet, View } from 'react-native';
import { Divider, Text } from 'react-native-paper';
import { aliasDate } from '@/core/formats/dates';
import { capitalizeStr } from '@/core/formats/text';
import { usePermissions } from '@/core/permissions/use-permissions';
import { AppButton } from '@/design/button';
import { Chip2 } from '@/design/chip';
import { AppSurface } from '@/design/surface';
import { useTheme } from '@/design/theme/use-theme';
import { ValueRow } from '@/design/value-row';
import type { MembershipInvitation } from '@/records/invitation';
import { inviteeOf, statusOf, workplacesOf } from './invitation-words';

interface InvitationCardProps {
  invitation: MembershipInvitation;
  /** Takes an open invitation back, sends one that has ended again. */
  onAnswer: () => void;
  /** This one is being dealt with. */
  isBusy: boolean;
  /** This one or another. */
  disabled: boolean;
}

export function InvitationCard({ invitation, onAnswer, isBusy, disabled }: InvitationCardProps) {
  const { colors } = useTheme();
  const { role, responsibilities, note, created_at, invited_by } = invitation;
  const status = statusOf(invitation);
  const inviter = invited_by?.display_name || invited_by?.first_name || 'Unknown';
  const duties = responsibilities?.length ?? 0;
  const { can } = usePermissions();
  const isOpen = status === 'pending';
  const mayAnswer = status !== 'accepted';
  return (
    <AppSurface gap={12}>
      <View style={styles.head}>
        <View style={styles.texts}>
          <Text variant="titleMedium">{inviteeOf(invitation)}</Text>
          <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
            {`Invited by ${inviter}${created_at ? ` ${aliasDate(created_at, true)}` : ''}`}
          </Text>
        </View>
        <Chip2
          size="sm"
          label={capitalizeStr(status)}
          themeColor={status === 'pending' ? 'warningContainer' : 'surfaceVariant'}
        />
      </View>
      <Divider />
      <ValueRow label="Role" value={capitalizeStr(role || 'employee')} />
      <ValueRow label="Stores" value={workplacesOf(invitation)} />
      <ValueRow label="Responsibilities" value={duties ? `${duties} selected` : 'None'} />
      {note ? <ValueRow label="Message" value={note} /> : null}
      {mayAnswer && can('manage_org_members') ? (
        <AppButton mode={isOpen ? 'outlined' : 'tonal'} loading={isBusy} disabled={disabled} onPress={onAnswer}>
          {isOpen ? 'Cancel invitation' : 'Re-invite'}
        </AppButton>
      ) : null}
    </AppSurface>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'flex-start', gap: 12 },
  texts: { flex: 1, gap: 2 },
});
