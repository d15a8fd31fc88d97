import { Text } from 'react-native-paper';
import { SecuritySection } from '@/auth/app-lock/security-section';
import { confirm } from '@/core/alerts/confirm';
import { reportFailure } from '@/core/alerts/report-failure';
import { aliasDate } from '@/core/formats/dates';
import { useAuthSessions } from '@/core/session/device-sessions';
import { userApi } from '@/core/session/user-api';
import { useBoolean } from '@/core/use-boolean';
import { useSingleAction } from '@/core/use-single-action';
import { AppButton } from '@/design/buttons/button';
import { AppSurface } from '@/design/cards/surface';
import { ListRow } from '@/design/lists/list-row';
import { Glyph } from '@/design/pictures/glyph';
import { Chip } from '@/design/texts/chip';
import { useTheme } from '@/design/theme/use-theme';
import { Sheet } from '@/design/windows/sheet';
import { InsteadOfData } from '@/pages/instead-of-data';
import type { AuthSession } from '@/records/user';

/** The app lock, and the devices on which the account is signed in. */
export function PrivacySection() {
  const sessions = useBoolean();
  return (
    <>
      <SecuritySection onOpenSessions={sessions.onTrue} />
      <ActiveSessionsModal visible={sessions.value} onClose={sessions.onFalse} />
    </>
  );
}

/** The texts of a signed-in device. The backend has several names for the time of its last call. */
export function describeSession({ id, device_info, ...session }: AuthSession) {
  const { device_name: name, device_model: model, location, user_agent } = device_info ?? {};
  const seen =
    session.last_seen_at ?? session.last_seen ?? session.last_activity ?? session.updated_at ?? session.created_at;
  return {
    id,
    title: name && model ? `${name} (${model})` : name || model || `Session #${id}`,
    place: location || user_agent || 'Unknown device',
    lastActive: seen ? aliasDate(seen, true) : 'Activity time unavailable',
    isCurrent: Boolean(session.is_current ?? session.current ?? session.is_current_session),
  };
}

type ActiveSessionsModalProps = { visible: boolean; onClose: () => void };

/** The devices on which the account is signed in. The user can sign out all but this one. */
function ActiveSessionsModal({ visible, onClose }: ActiveSessionsModalProps) {
  const list = useAuthSessions(visible);
  const [signOut, isSigningOut] = useSignOut(list.refetch);
  const sessions = list.data?.map(describeSession);
  const others = sessions?.filter(({ isCurrent }) => !isCurrent) ?? [];

  async function askToSignOut({ id, title }: (typeof others)[number]) {
    const isSure = await confirm({
      title: 'Confirm device logout',
      message: `Sign out ${title} from this account?`,
      confirmLabel: 'Logout device',
      destructive: true,
    });
    if (isSure) await signOut([id]);
  }

  async function askToSignOutOthers() {
    const isSure = await confirm({
      title: 'Sign out other devices',
      message: `You are about to sign out ${others.length} other active session(s). Continue?`,
      confirmLabel: 'Sign out others',
      destructive: true,
    });
    if (isSure) await signOut(others.map(({ id }) => id));
  }

  return (
    <Sheet visible={visible} onClose={onClose} title="Active Sessions">
      {sessions?.length ? (
        <AppSurface padding={{ horizontal: 16 }}>
          {sessions.map((session, index) => (
            <SessionRow
              key={session.id}
              {...session}
              isBusy={isSigningOut}
              onSignOut={() => void askToSignOut(session)}
              last={index === sessions.length - 1}
            />
          ))}
        </AppSurface>
      ) : (
        <InsteadOfData query={list} missing="No active sessions found." />
      )}
      {others.length ? (
        <AppButton
          mode="outlined"
          variant="error"
          loading={isSigningOut}
          disabled={isSigningOut}
          onPress={() => void askToSignOutOthers()}
        >
          Sign out other devices
        </AppButton>
      ) : null}
    </Sheet>
  );
}

/** Signs out every device, also after one has failed. */
const useSignOut = (readAgain: ReturnType<typeof useAuthSessions>['refetch']) =>
  useSingleAction(async (ids: AuthSession['id'][]) => {
    let failure: unknown;
    for (const id of ids) {
      await userApi.revokeSession(id).catch((error) => {
        failure = error;
      });
    }
    await readAgain();
    if (failure) reportFailure(failure, 'Please try again.', 'Device logout failed');
  });

type SessionRowProps = ReturnType<typeof describeSession> & { isBusy: boolean; onSignOut: () => void; last: boolean };

function SessionRow({ title, place, lastActive, isCurrent, isBusy, onSignOut, last }: SessionRowProps) {
  const { colors } = useTheme();
  return (
    <ListRow
      title={title}
      titleNumberOfLines={1}
      descriptionComponent={
        <Text variant="bodySmall" numberOfLines={3} style={{ color: colors.onSurfaceVariant }}>
          {`${place}\nLast active: ${lastActive}`}
        </Text>
      }
      icon={<Glyph name={isCurrent ? 'cellphone-check' : 'devices'} size={18} color={colors.primary} />}
      right={
        isCurrent ? (
          <Chip>Current</Chip>
        ) : (
          <AppButton
            size="xs"
            mode="outlined"
            accessibilityLabel={`Logout ${title}`}
            disabled={isBusy}
            onPress={onSignOut}
          >
            Logout
          </AppButton>
        )
      }
      last={last}
    />
  );
}
