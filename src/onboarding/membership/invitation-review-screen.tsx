/*
 * Shows one invitation, chosen by the id in the page's address, and lets the user accept or
 * decline it. The screen has no request for a single invitation: it looks the id up in the list of
 * pending invitations and hands the result to the hook that sends the answer. That hook's flags
 * then decide what is drawn. The returns are tried in a fixed order: loading, joined, not found or
 * offline, and last the review itself, so each one may rely on the earlier ones having been ruled
 * out.
 */
import { useLocalSearchParams, useRouter } from 'expo-router';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon, Text } from 'react-native-paper';
import { capitalizeStr, counted } from '@/core/formats/text';
import { invitationRoutes } from '@/core/routes/invitation-routes';
import { leavePage } from '@/core/routes/leave-page';
import { worksInBusiness } from '@/core/routes/start-up-routing';
import { useLocalAuth } from '@/core/session/auth-context';
import { useWhyNoData } from '@/core/why-no-data';
import { AppButton } from '@/design/buttons/button';
import { AppSurface } from '@/design/cards/surface';
import type { GlyphName } from '@/design/pictures/glyph';
import { LoadingIndicator } from '@/design/states/loading-indicator';
import { OfflineState, StateView } from '@/design/states/state-view';
import { Chip2 } from '@/design/texts/chip';
import { useTheme } from '@/design/theme/use-theme';
import type { MembershipInvitation } from '@/records/invitation';
import { menuVariantFromIntent } from '../draft/onboarding-draft';
import { useOnboardingStore } from '../draft/onboarding-store';
import { MainButton, SetupPage } from '../setup-page';
import { canAccept, getInvitedByName, getOrgName, getResponsibilities } from './invitation-texts';
import { usePendingInvitations } from './queries';
import { useInvitationAnswer } from './use-invitation-answer';

/**
 * The 80 appended to the container colour is a hexadecimal alpha, 128 of 255 or about half opaque.
 * It gives a valid colour only while the theme holds this colour in the six-digit # form.
 */
function OrganizationHero({ name }: { name: string }) {
  const { colors } = useTheme();
  return (
    <View style={styles.hero}>
      <View style={[styles.mark, { backgroundColor: `${colors.successContainer}80` }]}>
        <Icon source="office-building" size={32} color={colors.success} />
      </View>
      <View style={styles.heroTexts}>
        <Text variant="titleLarge" role="heading" style={styles.bold}>
          {capitalizeStr(name)}
        </Text>
        <Chip2 label="Public Organization" size="sm" variant="tonal" themeColor="success" />
      </View>
    </View>
  );
}

/**
 * The children are drawn inside a Text, so they should be text and not a layout view.
 */
type DetailRowProps = { icon: GlyphName; title: string; note?: string; isLast?: boolean; children: ReactNode };

/**
 * An empty note counts as no note, so callers can pass the result of joining an empty list without
 * a check, and no blank line appears.
 */
function DetailRow({ icon, title, note, isLast = false, children }: DetailRowProps) {
  const { colors } = useTheme();
  // The last row gets a width of 0 so that no line is drawn against the bottom edge of the card.
  const line = { borderBottomWidth: isLast ? 0 : StyleSheet.hairlineWidth, borderColor: colors.outlineVariant };
  return (
    <View style={[styles.detail, line]}>
      <View style={[styles.detailIcon, { backgroundColor: colors.primaryContainer }]}>
        <Icon source={icon} size={18} color={colors.primary} />
      </View>
      <View style={styles.detailTexts}>
        <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
          {title}
        </Text>
        <Text variant="titleSmall">{children}</Text>
        {note ? (
          <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
            {note}
          </Text>
        ) : null}
      </View>
    </View>
  );
}

/**
 * Two stores named A and B give "A, B", and an empty list gives an empty text, which DetailRow
 * leaves out.
 */
const namesOf = (list: { name: string }[]) => list.map(({ name }) => name).join(', ');

/**
 * Each field of the invitation can be missing, so each row has a fallback text and the card keeps
 * the same five rows for every invitation.
 */
function Details({ invitation }: { invitation: MembershipInvitation }) {
  const stores = invitation.stores ?? [];
  const responsibilities = getResponsibilities(invitation);
  const isPartner = invitation.role === 'partner';
  // The role is tested first, so a partner reads "All stores" even if the invitation lists none or
  // only two. For others, an empty list reads "No store assigned" instead of a count of zero.
  const storeText = isPartner ? 'All stores' : stores.length ? counted(stores.length, 'Store') : 'No store assigned';
  // The plural is passed explicitly because it is not the singular with an "s" added.
  const responsibilityText = counted(responsibilities.length, 'Responsibility', 'Responsibilities');
  return (
    <AppSurface padding={{ horizontal: 16, vertical: 4 }}>
      <DetailRow icon="briefcase-outline" title="Role">
        {invitation.role ? capitalizeStr(invitation.role) : 'Member'}
      </DetailRow>
      <DetailRow icon="store-outline" title="Assigned Stores" note={isPartner ? undefined : namesOf(stores)}>
        {storeText}
      </DetailRow>
      <DetailRow icon="clipboard-list-outline" title="Responsibilities" note={namesOf(responsibilities)}>
        {responsibilityText}
      </DetailRow>
      <DetailRow icon="account-outline" title="Invited by">
        {getInvitedByName(invitation)}
      </DetailRow>
      <DetailRow icon="calendar-clock" title="Expires" isLast>
        {invitation.expires_at ? new Date(invitation.expires_at).toLocaleDateString() : 'No expiry'}
      </DetailRow>
    </AppSurface>
  );
}

/**
 * The hooks all run before the first return, as React needs the same hooks in the same order on
 * each render. This is why useInvitationAnswer is also called while the invitation is still
 * undefined.
 */
export function InvitationReviewScreen() {
  const router = useRouter();
  const { colors } = useTheme();
  const { user } = useLocalAuth();
  const { list } = invitationRoutes(user);
  const { invitationId } = useLocalSearchParams<{ invitationId?: string }>();
  // A missing id becomes 0 and a text such as "abc" becomes NaN. Both are falsy, so the query
  // below is not enabled for them.
  const id = Number(invitationId ?? 0);
  const { state } = useOnboardingStore();
  const invitations = usePendingInvitations({ enabled: Boolean(id) });
  const whyNone = useWhyNoData(invitations);
  // This is undefined before the list has loaded, and also when the loaded list does not hold the
  // id, for example because the invitation is no longer pending. The branches below tell these
  // cases apart.
  const invitation = invitations.data?.find((item) => item.id === id);
  const { accept, decline, isAccepting, isBusy, hasJoined } = useInvitationAnswer(invitation);
  const intentVariant = menuVariantFromIntent(state.signupIntent);
  // The chooser variant is replaced here, so a user without a more specific intent sees the
  // membership variant of the set-up page.
  const variant = intentVariant === 'chooser' ? 'membership' : intentVariant;

  // Shared by all the SetupPage returns below, so that the back action leads to the same list
  // whichever state is shown.
  const page = { variant, onBackPress: () => leavePage(list) };

  // Pending alone is not enough for the spinner: a query can stay pending without a connection. In
  // that case the code goes on to the branch that shows the offline state.
  if (invitations.isPending && whyNone === 'loading') return <LoadingIndicator />;
  // This must come before the check for a missing invitation. Once the user has joined, the list
  // may no longer hold the invitation, and they would read "not found" instead of getting the
  // button that tries again. Continue calls the same accept function as the first attempt. The
  // back button is hidden for a user who does not work in a business yet.
  if (hasJoined) {
    return (
      <SetupPage
        {...page}
        title="Invitation Review"
        noBack={!worksInBusiness(user)}
        footer={<MainButton label="Continue" loading={isAccepting} disabled={isBusy} onPress={accept} />}
      >
        <StateView
          icon="check-circle-outline"
          tone="success"
          title="You have joined"
          description="Your workspace could not be opened yet. Check your connection and try again."
        />
      </SetupPage>
    );
  }
  // The offline text is used only if there is no list at all. If a list was loaded earlier and
  // lacks this id, the user reads "not found" even without a connection.
  if (!invitation) {
    return (
      <SetupPage {...page} title="Invitation Details">
        {!invitations.data && whyNone === 'offline' ? (
          <OfflineState contained description="Reconnect to see this invitation." />
        ) : (
          <StateView
            contained
            icon="email-off-outline"
            tone="warning"
            title="Invitation not found"
            description="This invitation may have expired or was already processed."
            action={{ label: 'Back to invitations', onPress: () => router.dismissTo(list) }}
          />
        )}
      </SetupPage>
    );
  }

  // The footer also checks isAccepting, because the invitation can stop being acceptable while the
  // request runs, by its status or its expiry date. Without that check the buttons would give way
  // to the closed text in the middle of an accept. Both buttons are disabled while either answer
  // is in progress.
  return (
    <SetupPage
      {...page}
      title="Invitation Review"
      footer={
        canAccept(invitation) || isAccepting ? (
          <>
            <MainButton label="Accept Invitation" loading={isAccepting} disabled={isBusy} onPress={accept} />
            <AppButton mode="text" size="sm" variant="error" disabled={isBusy} onPress={() => void decline()}>
              Decline
            </AppButton>
          </>
        ) : (
          <Text variant="bodyMedium" style={styles.closed}>
            This invitation can no longer be accepted.
          </Text>
        )
      }
    >
      <OrganizationHero name={getOrgName(invitation)} />
      <Text variant="titleMedium" role="heading" style={styles.bold}>
        Invitation Details
      </Text>
      <Details invitation={invitation} />
      <Text variant="titleMedium" role="heading" style={styles.bold}>
        Invitation Note
      </Text>
      <View style={[styles.note, { backgroundColor: colors.surfaceVariant }]}>
        <Text variant="bodyMedium">
          {invitation.note?.trim() || 'Welcome to the team. We look forward to working together.'}
        </Text>
      </View>
    </SetupPage>
  );
}

/**
 * The hero texts take the remaining width, so a long name wraps beside the icon, and their
 * flex-start alignment keeps the chip as narrow as its label.
 */
const styles = StyleSheet.create({
  bold: { fontWeight: '700' },
  hero: { flexDirection: 'row', alignItems: 'center', gap: 16, paddingBottom: 8 },
  heroTexts: { flex: 1, gap: 6, alignItems: 'flex-start' },
  mark: { width: 64, height: 64, borderRadius: 18, alignItems: 'center', justifyContent: 'center' },
  detail: { flexDirection: 'row', gap: 12, paddingVertical: 12 },
  detailIcon: { width: 36, height: 36, borderRadius: 10, alignItems: 'center', justifyContent: 'center' },
  detailTexts: { flex: 1, gap: 2 },
  note: { padding: 16, borderRadius: 12 },
  closed: { textAlign: 'center' },
});
