/*
 * Lists the invitations that the user has received and opens the one they tap, either for review
 * or, if it was accepted before, for the member set-up. The same page also receives users who have
 * lost their membership, so the address can carry a context that selects the text for an empty
 * list. For a user who is blocked in their current business it loads their other businesses and
 * offers them above the list. Refreshing reloads the invitations and also checks whether the user
 * can work in a business again, in which case the page is left.
 */
import { useLocalSearchParams, useRouter } from 'expo-router';
import { FlatList, RefreshControl, StyleSheet, View } from 'react-native';
import { Icon, Text } from 'react-native-paper';
import { capitalizeStr } from '@/core/formats/text';
import { resolveUserRole } from '@/core/permissions/roles';
import { isNetworkError } from '@/core/requests/api-error';
import { APP_ROUTES, routeHref } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { invitationRoutes } from '@/core/routes/invitation-routes';
import { isBlocked, lossText, worksInBusiness } from '@/core/routes/start-up-routing';
import { useLocalAuth } from '@/core/session/auth-context';
import { useWhyNoData } from '@/core/why-no-data';
import { AppButton } from '@/design/buttons/button';
import { Touchable } from '@/design/buttons/touchable';
import { AppSurface } from '@/design/cards/surface';
import { AppScreen } from '@/design/page/screen';
import type { GlyphName } from '@/design/pictures/glyph';
import { LoadingIndicator } from '@/design/states/loading-indicator';
import { OfflineState, StateView } from '@/design/states/state-view';
import type { SemanticTone } from '@/design/theme/tokens';
import { useTheme } from '@/design/theme/use-theme';
import { useOrganizations } from '@/organizations/queries';
import type { MembershipInvitation } from '@/records/invitation';
import { menuVariantFromIntent } from '../draft/onboarding-draft';
import { useOnboardingStore } from '../draft/onboarding-store';
import { OnboardingHeader } from '../onboarding-header';
import { getOrgName, getSentLabel } from './invitation-texts';
import { OtherBusinesses } from './other-businesses';
import { usePendingInvitations } from './queries';

type EmptyState = { title: string; description: string; icon: GlyphName; tone: SemanticTone };

/**
 * The const assertion keeps the icon and tone as literal types. As plain strings they would not
 * fit EmptyState when spread into the entries below.
 */
const NO_MEMBERSHIP = { title: 'No Active Membership', icon: 'account-off-outline', tone: 'warning' } as const;
/** By the `context` in the page's address, which says why the user was sent here. */
const EMPTY_STATES: Record<string, EmptyState> = {
  removed: {
    ...NO_MEMBERSHIP,
    description: 'Your membership has ended. You will see invitations here when an organization invites you again.',
  },
  'no-active-membership': {
    ...NO_MEMBERSHIP,
    description: "You are not a member of any organization. You'll see your invitations here.",
  },
};
/**
 * Used when the address has no context or one without an entry above, and also when the user has
 * other businesses to open.
 */
const NO_INVITATIONS: EmptyState = {
  title: 'No Invitations Yet',
  description:
    "You haven't received any organization invitations yet. You'll see them here when an organization invites you.",
  icon: 'email-outline',
  tone: 'primary',
};

/**
 * The 50 appended to the colour is a hexadecimal alpha, 80 of 255 or about 31 percent, so the
 * theme colour has to be in the six-digit # form.
 */
function OrganizationMark({ role }: Pick<MembershipInvitation, 'role'>) {
  const { colors } = useTheme();
  const isPartner = role === 'partner';
  const container = isPartner ? colors.primaryContainer : colors.successContainer;
  return (
    <View style={[styles.mark, { backgroundColor: `${container}50` }]}>
      <Icon
        source={isPartner ? 'domain' : 'office-building'}
        size={26}
        color={isPartner ? colors.primary : colors.success}
      />
    </View>
  );
}

function CountBadge({ count }: { count: number }) {
  const { colors } = useTheme();
  return (
    <Text
      variant="labelMedium"
      style={[styles.count, { color: colors.primary, backgroundColor: colors.primaryContainer }]}
    >
      {count}
    </Text>
  );
}

/**
 * The card and its Continue button call the same onOpen. The button only makes the next step
 * visible for an accepted invitation; the choice of the target page is made in the page's open
 * function.
 */
function InvitationCard({ invitation, onOpen }: { invitation: MembershipInvitation; onOpen: () => void }) {
  const { colors } = useTheme();
  const role = invitation.role ? capitalizeStr(invitation.role) : 'Member';
  return (
    <AppSurface padding={0}>
      <Touchable onPress={onOpen} style={styles.card}>
        <OrganizationMark role={invitation.role} />
        <View style={styles.texts}>
          <Text variant="titleMedium" numberOfLines={1} style={styles.bold}>
            {capitalizeStr(getOrgName(invitation))}
          </Text>
          <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
            Invited you as{' '}
            <Text variant="bodyMedium" style={styles.bold}>
              {role}
            </Text>
          </Text>
          <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
            {getSentLabel(invitation)}
          </Text>
        </View>
        <Icon source="chevron-right" size={22} color={colors.onSurfaceVariant} />
      </Touchable>
      {invitation.status === 'accepted' ? (
        <View style={styles.go}>
          <AppButton mode="contained" size="sm" onPress={onOpen}>
            Continue
          </AppButton>
        </View>
      ) : null}
    </AppSurface>
  );
}

/** The invitations that the user has received. */
export function InvitationsPage({ noBack = false }: { noBack?: boolean }) {
  const router = useRouter();
  const { colors } = useTheme();
  const { user, refetchUser, joinerOnboardingRequired } = useLocalAuth();
  // The routes depend on the user, so the same page code leads to different list and review
  // addresses inside and outside a business.
  const routes = invitationRoutes(user);
  const { context } = useLocalSearchParams<{ context?: string }>();
  const { state } = useOnboardingStore();
  const invitations = usePendingInvitations();
  const { data, isPending, isRefetching, refetch } = invitations;
  const whyNone = useWhyNoData(invitations);
  // Accepted invitations lead to the member set-up, so members who have finished it don't see them.
  const hidden = joinerOnboardingRequired || !resolveUserRole(user) ? ['declined'] : ['declined', 'accepted'];
  // An invitation without a status is compared as an empty text, which is in neither list, so it
  // stays visible. For a member with a role and no set-up left, a list of one pending, one
  // accepted and one declined invitation shows only the pending one.
  const shown = data?.filter(({ status }) => !hidden.includes(status ?? '')) ?? [];
  const variant = menuVariantFromIntent(state.signupIntent);
  // Null or undefined unless the user is blocked, so later checks on blockedOrg cover both the
  // block and the presence of a business.
  const blockedOrg = isBlocked(user) ? user?.current_org : null;
  const businesses = useOrganizations(blockedOrg != null);
  // The blocked business is taken out by its id. With businesses 1 and 2 and a block in 1, only 2
  // is offered, and a user with no other business gets an empty list.
  const others = blockedOrg ? (businesses.data ?? []).filter(({ id }) => id !== blockedOrg.id) : [];

  // The page also waits for the businesses, because the text for an empty list depends on whether
  // there are others. Drawing earlier could briefly tell a member of another business that they
  // have no membership.
  if ((isPending && whyNone === 'loading') || businesses.isLoading) return <LoadingIndicator />;

  // An accepted invitation skips the review, which has nothing left to answer, and replaces this
  // page so that going back does not return to it. The context is cleared before the review opens,
  // while this page's address is still the current one.
  const open = ({ id, status }: MembershipInvitation) => {
    if (status === 'accepted') return router.replace(APP_ROUTES.membershipWelcome);
    // The page explains only once why the user was sent here.
    if (context) router.setParams({ context: undefined });
    goTo(routeHref(routes.review, { invitationId: id }));
  };
  // Waits for the lists first and then reloads the user, but only if the user held by this render
  // does not work in a business. A failed reload of the user counts as null and is not reported.
  // Without a blocked business the second entry is a plain empty value, which Promise.all accepts.
  const refresh = async () => {
    await Promise.all([refetch(), blockedOrg && businesses.refetch()]);
    // Leaves the page if a suspension has ended.
    if (!worksInBusiness(user) && worksInBusiness(await refetchUser().catch(() => null))) return router.replace('/');
    // Going to the list route without the context makes the empty list show the general text after
    // a refresh.
    if (context) router.replace(routes.list);
  };
  // The lookup is skipped if other businesses exist, because "You are not a member of any
  // organization" would then be untrue. An unknown context finds no entry and falls through to the
  // general text.
  const emptyState = (!others.length && EMPTY_STATES[context ?? '']) || NO_INVITATIONS;
  // Covers both a device without a connection and a request that failed on the network while the
  // device seemed online. Data from an earlier load takes precedence, so a list that is loaded but
  // empty is not reported as offline.
  const isOffline = !data && (whyNone === 'offline' || isNetworkError(invitations.error));
  // Shared by the offline and the empty state. It is disabled during a reload so that repeated
  // taps do not start further ones.
  const refreshAction = {
    label: 'Refresh',
    icon: 'refresh',
    loading: isRefetching,
    disabled: isRefetching,
    onPress: () => void refresh(),
  } as const;

  // The header gets the owner variant in place of the chooser, unlike the review screen, which
  // uses membership. The list header with its count and refresh button appears only with at least
  // one card; an empty list has its refresh button inside the state view instead.
  return (
    <AppScreen>
      <OnboardingHeader title="Invitations" noBack={noBack} variant={variant === 'chooser' ? 'owner' : variant} />
      {blockedOrg && others.length ? (
        <View style={styles.others}>
          <OtherBusinesses
            reason={lossText(blockedOrg.name, blockedOrg.membership_status === 'suspended')}
            businesses={others}
          />
        </View>
      ) : null}
      <FlatList
        data={shown}
        keyExtractor={({ id }) => String(id)}
        renderItem={({ item }) => <InvitationCard invitation={item} onOpen={() => open(item)} />}
        contentContainerStyle={styles.list}
        refreshControl={<RefreshControl refreshing={isRefetching} onRefresh={() => void refresh()} />}
        ListHeaderComponent={
          shown.length ? (
            <View style={styles.head}>
              <View style={styles.headRow}>
                <Text variant="titleMedium" role="heading" style={styles.heading}>
                  Pending Invitations
                </Text>
                <CountBadge count={shown.length} />
                <View style={styles.texts} />
                <AppButton mode="text" size="sm" icon="refresh" loading={isRefetching} onPress={() => void refresh()}>
                  Refresh
                </AppButton>
              </View>
              {shown.some(({ status }) => status === 'accepted') ? (
                <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
                  You already accepted an invitation. Continue to your workspace.
                </Text>
              ) : null}
            </View>
          ) : null
        }
        ListEmptyComponent={
          isOffline ? (
            <OfflineState description="Reconnect to see your invitations." action={refreshAction} />
          ) : (
            <StateView {...emptyState} action={refreshAction} />
          )
        }
      />
    </AppScreen>
  );
}

/**
 * The two screens differ only in the back button, which this one hides.
 */
export const MembershipInvitationsScreen = () => <InvitationsPage noBack />;
export const OnboardingInvitationsScreen = () => <InvitationsPage />;

/**
 * The list content grows to the full height, which gives the empty state room when there are no
 * cards. The count needs its hidden overflow because a Text on iOS does not otherwise clip its
 * background to the rounded corners.
 */
const styles = StyleSheet.create({
  others: { padding: 16, paddingBottom: 0 },
  list: { flexGrow: 1, padding: 16, gap: 12 },
  head: { gap: 4, paddingBottom: 4 },
  headRow: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  bold: { fontWeight: '700' },
  heading: { flexShrink: 1, fontWeight: '700' },
  count: { flexShrink: 0, paddingHorizontal: 8, paddingVertical: 2, borderRadius: 10, overflow: 'hidden' },
  card: { flexDirection: 'row', alignItems: 'center', gap: 12, padding: 16 },
  mark: { width: 52, height: 52, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
  texts: { flex: 1, gap: 2 },
  go: { alignItems: 'flex-start', paddingHorizontal: 16, paddingBottom: 16 },
});
